#pragma once
#include "core/Installer.h"
#include "core/debug/DebugRows.h"
#include "engine/object/Component.h"
#include <map>

namespace velmora {

/// A page for testers. It tells its rows anew in each frame, so that nothing on it is ever old.
class DebugPage : public Component {
public:
    /// Makes another page below a node.
    using MakePage = std::function<DebugPage&(Node&)>;

    /// The rows as they are now, with what was written since the last time.
    const std::vector<DebugRow>& Refresh();
    void Write(std::string field, std::string value) { written = {std::move(field), std::move(value)}; }
    void Press(std::size_t row, const std::string& button);
    /// As it was last listed; none when it is gone.
    const DebugRow::Press* Find(std::size_t row, std::string_view button) const;

    bool IsBusy() const { return isBusy; }
    /// How the last press or change ended, where there is something to tell.
    const std::string& Message() const { return message; }
    /// To where a press has led.
    MakePage TakeNext() { return std::exchange(next, nullptr); }
    /// A press has shown something in the game, which the pages would cover.
    bool TakeWishToClose() { return std::exchange(wantsToClose, false); }

protected:
    virtual void List(DebugRows& rows) = 0;
    void GoTo(MakePage page) { next = std::move(page); }
    void CloseScreen() { wantsToClose = true; }

private:
    friend class DebugRows;
    void Do(const DebugAction& action, const std::string& name);
    Task<> Await(Task<bool> task, std::string name);

    std::vector<DebugRow> rows;
    std::string message, failure;
    std::optional<std::pair<std::string, std::string>> written;   // into which field, and what
    std::string unfolded;                                         // the choice whose options show
    std::map<std::string, std::shared_ptr<void>> kept;            // records that rows ask for
    MakePage next;
    bool isBusy = false, wantsToClose = false;
};

/// Puts a page into the testers' list: `static const DebugPageEntry page("Lives", TypeOf<DebugLivesPage>());`
class DebugPageEntry : Named<const ComponentType*> {
public:
    DebugPageEntry(std::string_view name, const ComponentType& type) : Named(name, &type) {}
    static std::vector<std::pair<std::string_view, const ComponentType*>> Sorted();
};

template <class Page, class... A> DebugRow& DebugRows::Open(std::string caption, A... about) {
    return Button(std::move(caption), [&page = page, about...] {
        page.next = [about...](Node& at) -> DebugPage& {
            Page& made = at.Add<Page>();
            if constexpr (sizeof...(A) > 0) made.Setup(about...);
            return made;
        };
    });
}

}
