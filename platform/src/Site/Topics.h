// What one device or camera keeps: a plain struct for each topic, with its defaults until something changes it.
#pragma once
#include <any>
#include <map>
#include <typeindex>

namespace site {

class Topics {
public:
    template <class Topic> Topic& Get()
    {
        std::any& topic = m_topics[typeid(Topic)];
        if (!topic.has_value()) topic = Topic();
        return *std::any_cast<Topic>(&topic);
    }

private:
    std::map<std::type_index, std::any> m_topics;
};

} // namespace site
