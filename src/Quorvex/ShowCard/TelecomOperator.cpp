/*
 * Looks up the text key of a carrier in a fixed table with the codes 0 to 21. Codes outside it,
 * and 14, whose entry is null, are logged and give null.
 */
#include "Quorvex/ShowCard/TelecomOperator.h"
#include "Fundo/Fundo.h"
#include <iterator>

namespace quorvex {

const char* GetTelecomOperatorType(int bandIdx)
{
    static constexpr auto unicom = "UnicomTYObOaQb", telecom = "TelecomsKndVrqZ", mobile = "MobileEaNRoyzjnt";
    static constexpr const char* carriers[] = {unicom, telecom, mobile, mobile, mobile, mobile, unicom, telecom, mobile,
        unicom, unicom, telecom, telecom, mobile, nullptr, unicom, telecom, unicom, telecom, mobile, mobile, mobile};
    // The size is cast so that signed numbers are compared.
    const char* carrier = bandIdx >= 0 && bandIdx < int(std::size(carriers)) ? carriers[bandIdx] : nullptr;
    if (!carrier) FUNDO_LOG(Error, "invalid MEFBrand:%d", bandIdx);
    return carrier;
}

} // namespace quorvex
