#pragma once
#include <QtGlobal>

// Bit operations on 32-bit numbers
constexpr quint32 uf_bitand(quint32 a, quint32 b) { return a & b; }
constexpr quint32 uf_bitor(quint32 a, quint32 b) { return a | b; }
constexpr quint32 uf_bitxor(quint32 a, quint32 b) { return a ^ b; }
constexpr quint32 uf_bitshl(quint32 value, int count) { return value << count; } // count is 0 to 31
constexpr quint32 uf_bitshr(quint32 value, int count) { return value >> count; }
