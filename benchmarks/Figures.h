// How a benchmark tells what it has measured: Tell("first dashboard", 98, "ms", AtMost(110)).
#pragma once
#include <cmath>
#include <cstdio>
#include <string>

struct Budget {
    const char* words;
    double limit;
    bool isMost;
};

constexpr Budget AtMost(double limit) { return {"at most", limit, true}; }
constexpr Budget AtLeast(double limit) { return {"at least", limit, false}; }

inline void Tell(const std::string& what, double figure, const std::string& unit, const std::string& more = {})
{
    const int decimals = std::abs(figure) < 10 ? 2 : std::abs(figure) < 100 ? 1 : 0;
    std::printf("%s: %.*f %s%s\n", what.c_str(), decimals, figure, unit.c_str(), more.c_str());
    std::fflush(stdout); // it stays when the benchmark crashes
}

// benchmarks/run looks for "MISSED", and fails then. A figure that isn't a number has missed its budget, too.
inline void Tell(const std::string& what, double figure, const std::string& unit, Budget budget)
{
    char limit[32];
    std::snprintf(limit, sizeof limit, "%g", budget.limit);
    const bool isKept = budget.isMost ? figure <= budget.limit : figure >= budget.limit;
    Tell(what, figure, unit, std::string(", ") + budget.words + ' ' + limit + (isKept ? "" : "  MISSED"));
}
