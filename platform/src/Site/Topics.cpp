/*
 * Stores one value for each pair of type and identifier, behind the templates that know the type.
 */
#include "Site/Topics.h"

namespace site {

std::any& Topics::Keep(std::type_index topic, const std::string& id) { return m_topics[topic][id]; }

// Adds nothing, unlike Keep; the null goes through std::any_cast unchanged, so Find returns null
// as well.
const std::any* Topics::FindKept(std::type_index topic, const std::string& id) const
{
    const auto all = m_topics.find(topic);
    if (all == m_topics.end()) return nullptr;
    const auto kept = all->second.find(id);
    return kept == all->second.end() ? nullptr : &kept->second;
}

std::vector<std::string> Topics::KeepersOf(std::type_index topic) const
{
    std::vector<std::string> ids;
    const auto all = m_topics.find(topic);
    if (all != m_topics.end())
        for (const auto& kept : all->second) ids.push_back(kept.first);
    return ids;
}

} // namespace site
