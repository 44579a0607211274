// Broken documents through every record: none crashes or hangs one, and a record reads what it has written.
// Usage: FuzzTest [seconds] [seed]. A seed always gives the same documents.
#include "JSONStruct/HTTP/HTTPCommonJSONStruct.h"
#include "Samples.h"
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <random>
#include <sstream>

using namespace protocol;

// Prints documents with random faults.
class Breaker {
public:
    explicit Breaker(unsigned seed) : m_random(seed) {}

    std::string broken(const cJSON* document)
    {
        m_text.clear();
        // Drawn anew for each document, from 2 to 101: some get a fault at every second chance,
        // others hardly any.
        m_rarity = 2 + below(100);
        print(document);
        // The text isn't empty yet, so the limit is above 0. The cut may empty it, hence the test
        // in the next line.
        if (below(20) == 0) m_text.resize(below(m_text.size()));
        if (below(20) == 0 && !m_text.empty()) m_text[below(m_text.size())] = char(below(256));
        return m_text;
    }

private:
    // The limit must not be 0. A plain remainder, unlike the standard distributions, gives the
    // same numbers with every library, which keeps a seed repeatable.
    size_t below(size_t limit) { return m_random() % limit; }
    bool now() { return below(m_rarity) == 0; }

    // Each value has one chance to be replaced whole; otherwise values without children are
    // printed as they are and the others child by child.
    void print(const cJSON* item)
    {
        if (now()) {
            m_text += other();
            return;
        }
        if (!item->child) {
            m_text += JsonText(item, false);
            return;
        }
        const bool object = cJSON_IsObject(item);
        m_text += object ? '{' : '[';
        // Repeating ends, since the chance of it is at most one half.
        for (const cJSON* child = item->child; child; child = now() ? child : child->next) { // sometimes twice
            if (now()) continue;
            // The comma depends on the text and not on the position, because the first children
            // may have been left out.
            if (m_text.back() != '{' && m_text.back() != '[') m_text += ',';
            if (object) printKey(child->string);
            print(child);
        }
        m_text += object ? '}' : ']';
    }

    void printKey(std::string key)
    {
        if (now()) key[0] ^= 0x20; // the letter in its other case
        m_text += '"' + key + "\":";
    }

    const std::string& other()
    {
        // Wrong types, numbers beyond the integer ranges, and long or deep values. The deepest has
        // 500 levels, within the 1000 that cJSON takes by default.
        static const std::string others[] = {"null", "true", "false", "0", "1", "-1", "2.9", "-2147483649", "-1e19",
            R"("")", R"("true")", R"("-99999999999999999999")", R"("\u4e2d\n/:*?<>|")", "[]", "{}",
            R"([null,true,"a",-0.5,[],{"a":[1]}])", R"({"":1,"a":{"b":"c"}})", '"' + std::string(100000, 'x') + '"',
            '[' + JsonText(JsonTree(cJSON_CreateIntArray(std::vector<int>(1000).data(), 1000)).get()) + ']',
            std::string(500, '[') + std::string(500, ']')};
        return others[below(std::size(others))];
    }

    std::mt19937 m_random;
    size_t m_rarity = 0; // a fault in so many chances
    std::string m_text;
};

// Text that can't be parsed gives a null document, so each sample must cope with null too.
static std::string passed(const Sample& sample, const std::string& text)
{
    const JsonTree document(cJSON_Parse(text.c_str()));
    return JsonText(JsonTree(sample.pass(document.get())).get());
}

// The seed fixes the sequence of documents, the duration only how far it gets.
int main(int argc, char** argv)
{
    const std::chrono::seconds duration(argc > 1 ? std::atoi(argv[1]) : 3);
    Breaker breaker(argc > 2 ? std::atoi(argv[2]) : 1);
    std::stringstream text;
    text << std::ifstream(SAMPLE_FILE).rdbuf();
    const JsonTree documents(cJSON_Parse(text.str().c_str()));
    const JsonTree reply(cJSON_Parse(R"({"code":"3-4","msg":"m","data":{}})"));

    size_t count = 0;
    const auto end = std::chrono::steady_clock::now() + duration;
    while (std::chrono::steady_clock::now() < end) {
        for (const auto& [name, sample] : samples()) {
            const std::string input = breaker.broken(cJSON_GetObjectItemCaseSensitive(documents.get(), name.c_str()));
            const std::string output = passed(sample, input);
            // two lists of apps travel bare and are written under a key
            const bool readsOutput = name != "OrvaneAppListData" && name != "AppVersionListData";
            // The output is compared with its own second pass, not with the input, from which the
            // first pass may drop or change values.
            if (output.empty() || (readsOutput && passed(sample, output) != output)) {
                std::printf("%s reads\n%s\nand writes\n%s\n", name.c_str(), input.c_str(), output.c_str());
                return 1;
            }
            ++count;
        }
        // The results are ignored here: replies without a payload object need only come through
        // without a crash or a hang.
        const std::string input = breaker.broken(reply.get());
        ReturnData(nullptr).Parse(input);
        RJReturnData(nullptr).parse(input);
    }
    std::printf("%zu documents\n", count);
}
