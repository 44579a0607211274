// Libraries that stand beside this one and are loaded on first use: what they need would make each start slower.
#pragma once

namespace Fundo {

void* LoadModule(const char* library, const char* function); // throws std::runtime_error with the reason

} // namespace Fundo
