#pragma once
#include "tournaments/window/ContestWindow.h"

namespace velmora {

/// The day's tasks.
class ContestTaskPage : public ContestPageView {
public:
    void Describe(Fields& f) override;

private:
    void Refresh() override;

    Ref<Text> leftText;   // how many of them there are still
};

}
