#pragma once
#include "Rewindo/Search.h"

namespace Rewindo {

struct SearchFilesTargetTime { // local ISO 8601
    std::string begin, end;
};
struct SearchFilesTargetCond {
    int channelNo = 0;
    // "line 0.25,0.25 0.75,0.75": somebody crosses it; "area" with three points or more: somebody is in it. Fractions
    // of the picture. Several: any of them.
    std::vector<std::string> conditions;
    std::vector<SearchFilesTargetTime> times;
};
struct SearchTargetRecordFilesParam {
    kest7310::ICamera* camera = nullptr;
    std::string time;
    std::vector<SearchFilesTargetCond> conditions;
};
class CSearchFileTarget : public CBaseSearchFile { // its files are the hits, in whole seconds
public:
    bool SearchRecordFilesTarget(const SearchTargetRecordFilesParam& param);
    PlaybackFiles GetSearchTargetFiles() const;
    std::vector<SearchFilesTargetCond> GetSearchFiles() const { return m_conditions; }

private:
    std::vector<SearchFilesTargetCond> m_conditions;
};

} // namespace Rewindo
