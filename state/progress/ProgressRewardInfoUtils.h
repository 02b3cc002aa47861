#pragma once
#include "messages/ProgressRewardInfo.h"
#include "state/progress/LocationInfo.h"

/// The rewards that lie along a chapter's levels.
namespace velmora::ProgressRewardInfoUtils {

using state::progress::ProgressRewardInfo;

std::vector<Shared<ProgressRewardInfo>> GetRewards(const ChapterInfo& chapter);
/// What is in it. Old saves hold the content itself; an unknown name gives nothing.
std::optional<CashData> GetRewardData(const ProgressRewardInfo& reward, const std::vector<CashData>& rewards);

}
