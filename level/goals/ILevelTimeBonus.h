#pragma once

namespace velmora {

struct LevelInfo;

/// Gives some levels more time: `c.Single<BuffBoosterConfig>().As<ILevelTimeBonus>();`
class ILevelTimeBonus {
public:
    virtual ~ILevelTimeBonus() = default;
    virtual int GetTimeBonus(const LevelInfo& level) const = 0;   // seconds
};

}
