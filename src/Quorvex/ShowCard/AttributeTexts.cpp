#include "Quorvex/ShowCard/AttributeTexts.h"
#include <algorithm>
#include <initializer_list>

namespace quorvex {

static int Code(std::string_view text, std::initializer_list<std::string_view> texts) // of the codes from 1 on
{
    const auto found = std::find(texts.begin(), texts.end(), text);
    return found == texts.end() ? 0 : int(found - texts.begin()) + 1;
}

int ParseGender(std::string_view text) { return Code(text, {"male", "female"}); }
int ParseGlasses(std::string_view text) { return Code(text, {"yes", "no", "sunglasses"}); }
int ParseMask(std::string_view text) { return Code(text, {"no", "yes"}); }
int ParseSmile(std::string_view text) { return Code(text, {"no", "yes"}); }
int ParseBeard(std::string_view) { return 0; }

int ParseExpression(std::string_view text)
{
    return Code(text, {"poker-faced", "happy", "surprised", "disgusted", "sad", "angry", "contemptuous", "panic"});
}

int ParseAgeGroup(std::string_view text)
{
    if (text == "unknown") return 0;
    const int code =
        Code(text, {"child", "young", "middle", "old", "infant", "kid", "teenager", "prime", "middleAged"});
    return code ? code : 10;
}

} // namespace quorvex
