// What devices and cameras keep: a plain struct for each topic, with its defaults until something changes it.
#pragma once
#include <any>
#include <map>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

namespace site {

class Topics {
public:
    template <class Topic> Topic& Get(const std::string& id) // of a device or a camera
    {
        std::any& topic = m_topics[typeid(Topic)][id];
        if (!topic.has_value()) topic = Topic();
        return *std::any_cast<Topic>(&topic);
    }
    template <class Topic> const Topic* Find(const std::string& id) const // null: the defaults
    {
        const auto all = m_topics.find(typeid(Topic));
        if (all == m_topics.end()) return nullptr;
        const auto topic = all->second.find(id);
        return topic == all->second.end() ? nullptr : std::any_cast<Topic>(&topic->second);
    }
    template <class Topic> std::vector<std::string> Keepers() const // who has more than the defaults
    {
        std::vector<std::string> ids;
        const auto all = m_topics.find(typeid(Topic));
        if (all != m_topics.end())
            for (const auto& topic : all->second) ids.push_back(topic.first);
        return ids;
    }

private:
    std::map<std::type_index, std::unordered_map<std::string, std::any>> m_topics; // by topic, so few are looked at
};

} // namespace site
