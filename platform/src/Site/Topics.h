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
        std::any& topic = Keep(typeid(Topic), id);
        if (!topic.has_value()) topic = Topic();
        return *std::any_cast<Topic>(&topic);
    }
    template <class Topic> const Topic* Find(const std::string& id) const // null: the defaults
    {
        return std::any_cast<Topic>(FindKept(typeid(Topic), id));
    }
    template <class Topic> std::vector<std::string> Keepers() const // who has more than the defaults
    {
        return KeepersOf(typeid(Topic));
    }

private:
    std::any& Keep(std::type_index topic, const std::string& id);
    const std::any* FindKept(std::type_index topic, const std::string& id) const;
    std::vector<std::string> KeepersOf(std::type_index topic) const;

    std::map<std::type_index, std::unordered_map<std::string, std::any>> m_topics; // by topic, so few are looked at
};

} // namespace site
