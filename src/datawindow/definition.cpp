#include "datawindow/definition.h"
#include "datawindow/definitionreader.h"
#include <QFile>
#include <QHash>
#include <algorithm>

using namespace Qt::StringLiterals;

Definition Definition::load(const QString &name)
{
    static QHash<QString, Definition> known;
    if (const auto definition = known.constFind(name); definition != known.cend())
        return *definition;
    QFile file(u":/dataobjects/%1.toml"_s.arg(name));
    if (!file.open(QIODevice::ReadOnly))
        throw DefinitionError(u"there is no dataobject '%1'"_s.arg(name));
    return *known.insert(name, parse(file.readAll(), name));
}

Definition Definition::parse(const QByteArray &text, const QString &name)
{
    const std::string file = name.toStdString() + ".toml";
    try {
        return DefinitionReader(name).read(toml::parse(std::string_view(text.data(), size_t(text.size())), file));
    } catch (const toml::parse_error &error) {
        DefinitionReader::fail(error.source(), QString::fromUtf8(error.description()));
    }
}

int Definition::column(QStringView name) const
{
    for (size_t i = 0; i < columns.size(); ++i)
        if (columns[i].name == name)
            return int(i);
    return -1;
}

const Item *Definition::field(int column) const
{
    const auto found = std::ranges::find_if(
        items, [column](const Item &item) { return item.column == column && item.band == "detail"_L1; });
    return found == items.end() ? nullptr : &*found;
}

const Band *Definition::band(QStringView name) const
{
    const auto found = std::ranges::find(bands, name, &Band::name);
    return found == bands.end() ? nullptr : &*found;
}

const Item *Definition::item(QStringView name) const
{
    const auto found = std::ranges::find(items, name, &Item::name);
    return found == items.end() ? nullptr : &*found;
}

bool Definition::isShown(const Item &item) const
{
    const auto isThere = [this](int column) { return column < 0 || columns[size_t(column)].visible; };
    return (item.visible.value || item.visible.expression) && isThere(item.column) && isThere(item.hiddenWith);
}
