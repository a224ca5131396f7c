#pragma once
#include <benchmark/benchmark.h>
#include <chrono>
#include <functional>

/**
 * Runs `work` and `reference` by turns and reports the ratio of their best times. On a machine that has nothing else to
 * do, a ratio above `most` means that the work has become slow.
 */
inline void compare(const char *name, double most, const std::function<void()> &work,
                    const std::function<void()> &reference)
{
    const auto seconds = [](const std::function<void()> &run) {
        const auto start = std::chrono::steady_clock::now();
        run();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    benchmark::RegisterBenchmark(name,
                                 [=](benchmark::State &state) {
                                     double best = 1e9, bestReference = 1e9;
                                     for (auto _ : state) {
                                         const double time = seconds(work);
                                         state.SetIterationTime(time);
                                         best = std::min(best, time);
                                         bestReference = std::min(bestReference, seconds(reference));
                                     }
                                     const double ratio = best / bestReference;
                                     state.counters["ratio"] = ratio;
                                     state.counters["most"] = most;
                                     if (ratio > most)
                                         state.SetLabel("SLOW");
                                 })
        ->Iterations(9)
        ->UseManualTime()
        ->Unit(benchmark::kMillisecond);
}
