#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// A row of another feature among the upgrades of the journal, with a card of its own. One stands in assets/windows/JournalWindow.json.
class JournalRow : public Component {
public:
    enum class Place { None, AboveList, InList };   // what matters now stays in sight
    /// Shows what there is now.
    virtual Place Refresh() = 0;
    virtual void SetSelected(bool isSelected) = 0;   // also its card
    CallbackList<Ref<JournalRow>> OnSelect;
    CallbackList<> OnChanged;   // Refresh has another answer

protected:
    void Select() { OnSelect(this); }
};

}
