#pragma once
#include "engine/Format.h"
#include "engine/object/Node.h"
#include "engine/record/Fields.h"
#include "engine/task/Task.h"
#include <functional>
#include <memory>
#include <optional>

namespace velmora {

class DebugPage;

/// What a press does. While its task runs the page rests; then it says whether all went well.
using DebugAction = std::function<Task<bool>()>;

Task<bool> Succeeds(Task<> task);

/// From whatever a page gives: a function without an answer, with a task, or with a task that tells whether it worked.
template <class F> DebugAction ToDebugAction(F action) {
    using Answer = std::invoke_result_t<F>;
    if constexpr (std::is_same_v<Answer, Task<bool>>) return action;
    else if constexpr (std::is_same_v<Answer, Task<>>) return [action] { return Succeeds(action()); };
    else return [action] { return action(), Task<bool>(); };
}

/// One line of a tester's page.
struct DebugRow {
    struct Press {
        std::string name, caption;
        DebugAction action;
        bool isOn = false;
        std::function<std::vector<Ref<Node>>()> targets;   // of one that can be pulled onto things
        std::function<void(Node&)> act;
    };

    std::string text, sprite;
    std::vector<Press> buttons;
    std::string field;                  // the name of what may be written in it
    std::optional<std::string> value;   // none: nothing may be written

    template <class F> DebugRow& Button(std::string caption, F press) {
        buttons.push_back({caption, caption, ToDebugAction(std::move(press))});
        return *this;
    }
    /// Acts on whatever of these it is pulled onto; a plain press takes them all.
    DebugRow& Pull(std::string caption, std::function<std::vector<Ref<Node>>()> targets, std::function<void(Node&)> act);
    DebugRow& Picture(std::string key) {
        sprite = std::move(key);
        return *this;
    }
};

/// Takes the lines of a page, from the top down.
class DebugRows {
public:
    template <class... A> DebugRow& Text(PatternFor<A...> pattern, const A&... a) { return AddText(Format(pattern, a...)); }
    template <class F> DebugRow& Button(std::string caption, F press) {
        return rows.emplace_back().Button(std::move(caption), std::move(press));
    }
    /// Leads to a page about one thing: `rows.Open<UnionMembers>("Members", unionId)` calls its Setup(unionId).
    template <class Page, class... A> DebugRow& Open(std::string caption, A... about);

    DebugRow& Switch(std::string caption, bool isOn, std::function<void(bool)> set);
    DebugRow& Field(std::string caption, std::string value, std::function<void(std::string)> set);
    /// One of several, by its place in the list.
    DebugRow& Choice(std::string caption, int chosen, std::vector<std::string> options, std::function<void(int)> set);

    /// Everything that the record describes, to be changed: true when the tester just did. What its Check refuses stays as it was.
    template <Described T> bool Record(T& record) { return Record("", record, true); }
    /// Asks for a record, which begins as the first one, and answers with it at a press. Its Check holds the limits.
    template <Described T, class F> DebugRow& Ask(std::string caption, F answer, T first = {});

private:
    friend class DebugPage;
    class Inspector;

    explicit DebugRows(DebugPage& page) : page(page) {}
    DebugRow& AddText(std::string_view text);   // each line in a row of its own
    DebugRow& AddSwitch(std::string name, bool isOn);
    DebugRow& AddField(std::string name, std::string value);
    DebugRow& AddChoice(const std::string& name, std::string chosen, const std::vector<std::string>& options);
    template <class T> bool Record(const std::string& name, T& record, bool isChecked);
    bool Inspect(const std::string& name, void* record, DescribeRecord describe, bool isChecked);
    /// What the tester gave this input since the last frame.
    std::optional<std::string> Written(std::string_view name) const;
    std::shared_ptr<void>& Kept(const std::string& name);
    void Refuse(std::string why);

    DebugPage& page;
    std::vector<DebugRow> rows;
    std::vector<std::function<void()>> changes;   // wait until all rows are there
};

template <class T> bool DebugRows::Record(const std::string& name, T& record, bool isChecked) {
    T before = record;
    try {
        return Inspect(name, &record, DescribeAs<T>, isChecked);
    } catch (const std::exception& refused) {
        record = std::move(before);
        Refuse(refused.what());
        return false;
    }
}

template <Described T, class F> DebugRow& DebugRows::Ask(std::string caption, F answer, T first) {
    std::shared_ptr<void>& kept = Kept(caption);
    if (!kept) kept = std::make_shared<T>(std::move(first));
    auto asked = std::static_pointer_cast<T>(kept);
    Record(caption, *asked, false);
    return Button(std::move(caption), [asked, answer] {
        if constexpr (requires { asked->Check(); }) asked->Check();
        return answer(std::as_const(*asked));
    });
}

}
