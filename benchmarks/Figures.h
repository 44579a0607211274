// How a benchmark tells what it has measured: Tell("first dashboard", 98, "ms", AtMost(110)).
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <optional>
#include <string>
#include <vector>

struct Budget {
    double limit;
    bool isMost;
};

constexpr Budget AtMost(double limit) { return {limit, true}; }
constexpr Budget AtLeast(double limit) { return {limit, false}; }

// benchmarks/run looks for "MISSED", and fails then. A figure that isn't a number has missed its budget, too.
inline void Tell(const std::string& what, double figure, const std::string& unit, std::optional<Budget> budget = {})
{
    const int decimals = std::abs(figure) < 10 ? 2 : std::abs(figure) < 100 ? 1 : 0;
    std::printf("%s: %.*f%s%s", what.c_str(), decimals, figure, unit.empty() ? "" : " ", unit.c_str());
    if (budget) {
        const bool isKept = budget->isMost ? figure <= budget->limit : figure >= budget->limit;
        std::printf(", at %s %g%s", budget->isMost ? "most" : "least", budget->limit, isKept ? "" : "  MISSED");
    }
    std::puts("");
    std::fflush(stdout); // it stays when the benchmark crashes
}

// For times of the same: the budget holds for each of them.
inline void Tell(const std::string& what, std::vector<double> times, Budget budget)
{
    std::sort(times.begin(), times.end());
    Tell(what, times.at(times.size() / 2), "ms");
    Tell("    the slowest of " + std::to_string(times.size()), times.back(), "ms", budget);
}
