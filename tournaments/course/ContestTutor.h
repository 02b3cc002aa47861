#pragma once
#include "meta/lessons/Talker.h"
#include "tournaments/contest/ContestActivities.h"

namespace velmora {

/// Explains the window while it is open: in full the first time, in fewer words in the next contests.
class ContestTutor : public ContestActivity {
public:
    bool MayBegin() const override { return true; }   // in its window

protected:
    struct Step {
        int text;
        std::string at = "";                               // none: he only speaks
        bool isPress = false;                              // left out when no task can begin
        TalkerAnchor stands = TalkerAnchor::BottomRight;   // beside it
    };
    virtual std::string_view Id() const = 0;      // "race"
    virtual std::string_view Terms() const = 0;   // its texts are "{Terms}/Tutorial/Step1" and so on
    virtual std::vector<Step> Steps(bool isFirst) const = 0;

private:
    bool IsDue() const override;
    bool IsUntold(bool isFirst) const;
    Task<> Show() override;
};

}
