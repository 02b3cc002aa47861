/*
 * Runs a tester's page pass by pass. Refresh lets List fill a new DebugRows, where each input row
 * asks Written whether the tester gave it a value since the last pass. Switch, Field and Choice
 * queue their setters until the listing is over, while the Inspector puts values straight into the
 * record it walks. The buttons of switches and choices only write to the page, so their effect
 * shows at a later Refresh. Presses and queued setters both run through Do, which turns exceptions
 * into the page's message.
 */
#include "core/debug/DebugPage.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/record/Json.h"
#include <algorithm>
#include <charconv>

namespace velmora {

std::vector<std::pair<std::string_view, const ComponentType*>> DebugPageEntry::Sorted() {
    std::vector<std::pair<std::string_view, const ComponentType*>> sorted;
    for (const Entry& entry : All()) sorted.emplace_back(entry.name, entry.offer);
    std::sort(sorted.begin(), sorted.end());
    return sorted;
}

// An exception of the task passes through to the awaiter, so the answer is true or an exception,
// never false.
Task<bool> Succeeds(Task<> task) {
    co_await task;
    co_return true;
}

const std::vector<DebugRow>& DebugPage::Refresh() {
    DebugRows listed(*this);
    try {
        List(listed);
        // Forgotten after a good pass, so that the same error is logged again if it comes back.
        failure.clear();
    } catch (const std::exception& failed) {
        if (std::exchange(failure, failed.what()) != failed.what()) Log::Exception();   // not in each frame
        // Rows listed before the exception stay, and this line follows them.
        listed.Text("Error: {0}", failure);
    }
    rows = std::move(listed.rows);
    // Cleared before the setters run: a value counts for one pass, and what a setter writes is
    // kept for the next.
    written.reset();
    for (const std::function<void()>& change : listed.changes) Do(ToDebugAction(change), "");
    return rows;
}

const DebugRow::Press* DebugPage::Find(std::size_t row, std::string_view name) const {
    if (row >= rows.size()) return nullptr;
    return FindBy(rows[row].buttons, name, &DebugRow::Press::name);
}

void DebugPage::Press(std::size_t row, const std::string& name) {
    // A waiting value is taken in first, so that a button such as that of Ask acts on it. The
    // button is then looked up in the new rows.
    if (written) Refresh();
    // The action is copied, because a Refresh while it runs would replace the rows that hold it.
    if (const DebugRow::Press* button = isBusy ? nullptr : Find(row, name)) Do(DebugAction(button->action), name);
}

void DebugPage::Do(const DebugAction& action, const std::string& name) {
    message.clear();
    try {
        Task<bool> task = action();
        // Only work that still runs or has failed goes to Await, which writes a message about it.
        if (!task.IsDone() || task.HasFailed()) Run(Await(std::move(task), name));
    } catch (const std::exception& refused) { message = refused.what(); }
}

// Takes its arguments by value, since the references that Do holds may be gone while this waits.
Task<> DebugPage::Await(Task<bool> task, std::string name) {
    isBusy = true;
    // Runs however the coroutine ends; otherwise Press would ignore buttons from then on.
    AtEnd rest([this] { isBusy = false; });
    message = name + " ...";
    try {
        message = name + (co_await task ? ": done" : ": failed");
    } catch (const std::exception& failed) { message = name + ": " + failed.what(); }
}

DebugRow& DebugRow::Pull(std::string caption, std::function<std::vector<Ref<Node>>()> targets, std::function<void(Node&)> act) {
    // Copies both functions, because the originals are moved into the same button below. The
    // targets are asked for at the press, not at the listing, and empty references are skipped.
    Button(caption, [targets, act] {
        for (const Ref<Node>& each : targets())
            if (each) act(*each);
    });
    buttons.back().targets = std::move(targets);
    buttons.back().act = std::move(act);
    return *this;
}

std::optional<std::string> DebugRows::Written(std::string_view name) const {
    // The page holds one written value, matched by name alone, so inputs on a page need different
    // names to be told apart.
    if (!page.written || page.written->first != name) return {};
    return page.written->second;
}

// A new name gets an empty pointer, which Ask fills. The record thus keeps what was typed,
// although Ask is called anew in each pass.
std::shared_ptr<void>& DebugRows::Kept(const std::string& name) { return page.kept[name]; }
void DebugRows::Refuse(std::string why) { page.message = std::move(why); }

// "a\nb" gives the rows "a" and "b", and the first is returned. The reference holds only until
// another row is added, as the vector may move.
DebugRow& DebugRows::AddText(std::string_view text) {
    const std::size_t first = rows.size();
    for (std::size_t end; (end = text.find('\n')) != text.npos; text.remove_prefix(end + 1)) rows.emplace_back().text = text.substr(0, end);
    rows.emplace_back().text = text;
    return rows[first];
}

DebugRow& DebugRows::AddField(std::string name, std::string value) {
    DebugRow& row = Text("{0}", name);
    row.field = std::move(name);
    row.value = std::move(value);
    return row;
}

DebugRow& DebugRows::AddSwitch(std::string name, bool isOn) {
    DebugRow& row = Text("{0}", name);
    // Captures the page itself, because this DebugRows is gone by the time of the press. It writes
    // the opposite of the state listed here.
    auto turn = [&page = page, name, isOn] { page.Write(name, isOn ? "off" : "on"); };
    row.buttons.push_back({name, isOn ? "on" : "off", ToDebugAction(turn), isOn});
    return row;
}

/// A press unfolds the options below it, and one on them folds them up.
DebugRow& DebugRows::AddChoice(const std::string& name, std::string chosen, const std::vector<std::string>& options) {
    const std::size_t at = rows.size();
    auto unfold = [&page = page, name] { page.unfolded = page.unfolded == name ? "" : name; };
    Text("{0}", name).buttons.push_back({name, chosen.empty() ? "..." : std::move(chosen), ToDebugAction(unfold)});
    if (page.unfolded == name)
        for (const std::string& option : options)
            Button(option, [&page = page, name, option] {
                page.unfolded.clear();
                page.Write(name, option);
            });
    // Looked up by index, since adding the options may have moved the rows.
    return rows[at];
}

DebugRow& DebugRows::Switch(std::string caption, bool isOn, std::function<void(bool)> set) {
    // The row still shows the old state in this pass. For a switch that is off, "on" queues
    // set(true), and the next Refresh lists the result.
    if (auto now = Written(caption)) changes.push_back([set, now] { set(*now == "on"); });
    return AddSwitch(std::move(caption), isOn);
}

DebugRow& DebugRows::Field(std::string caption, std::string value, std::function<void(std::string)> set) {
    if (auto now = Written(caption)) changes.push_back([set, now] { set(*now); });
    return AddField(std::move(caption), std::move(value));
}

DebugRow& DebugRows::Choice(std::string caption, int chosen, std::vector<std::string> options, std::function<void(int)> set) {
    // A written text that is not among the options is dropped. A chosen index out of range, such
    // as -1, shows as "...".
    if (auto now = Written(caption))
        if (auto found = std::find(options.begin(), options.end(), *now); found != options.end())
            changes.push_back([set, index = int(found - options.begin())] { set(index); });
    return AddChoice(caption, chosen >= 0 && chosen < int(options.size()) ? options[std::size_t(chosen)] : "", options);
}

/// Shows the fields of a record, and changes the one that the tester has written into, in the same pass.
class DebugRows::Inspector : public Fields {
public:
    Inspector(DebugRows& rows, const std::string& name, bool isChecked) : rows(rows), path(name), isChecked(isChecked) {}
    bool HasChanged() const { return hasChanged; }

private:
    // The path is both the label of a field and the name under which its written value is found.
    // From "Gift", entering "count" makes "Gift: count", and Leave cuts it back to the stored
    // length 4.
    bool Enter(std::string_view name) override {
        lengths.push_back(path.size());
        if (!path.empty()) path += ": ";
        path += name;
        return true;
    }
    void Leave() override {
        path.resize(lengths.back());
        lengths.pop_back();
    }
    void BeginRecord() override {}
    void EndRecord() override {}
    void Check(void* record, void (*check)(void*)) override {
        // When the check throws, Record puts the old record back. Ask passes isChecked as false,
        // so a half-filled record is accepted until its button is pressed.
        if (isChecked && hasChanged) check(record);
    }
    std::size_t BeginList(std::size_t present) override {
        numbers.push_back(0);
        return present;
    }
    // Items count from 1, and each nested list has its own counter. A map entry counts once, at
    // its key, so the first gives "1, key" and "1".
    void EnterItem() override { Enter(Format("{0}", ++numbers.back())); }
    void EndList() override { numbers.pop_back(); }
    std::size_t BeginMap(std::size_t present) override { return BeginList(present); }
    void EnterKey() override { Enter(Format("{0}, key", ++numbers.back())); }
    void EnterValue() override { Enter(Format("{0}", numbers.back())); }
    void EndMap() override { EndList(); }
    bool Exists(bool present) override {
        // The switch may flip the local copy, and the answer then tells whether the part is to
        // exist.
        Scalar(present);
        return present;
    }

    std::optional<std::string> Written() {
        auto now = rows.Written(path);
        hasChanged |= now.has_value();
        return now;
    }
    template <class T> void Number(T& value, const char* wanted) {
        if (auto now = Written()) {
            T typed{};
            const char* end = now->data() + now->size();
            auto [stop, error] = std::from_chars(now->data(), end, typed);
            // The whole text must be used up: "12a" and an empty text are refused, and the value
            // stays.
            if (error == std::errc() && stop == end) value = typed;
            else rows.Refuse(Format("{0} takes {1}, not \"{2}\"", path, wanted, *now));
        }
        std::string shown;
        if constexpr (std::is_integral_v<T>) shown = Format("{0}", value);
        else AppendNumber(shown, value);
        rows.AddField(path, std::move(shown));
    }
    void Scalar(bool& value) override {
        if (auto now = Written()) value = *now == "on";
        rows.AddSwitch(path, value);
    }
    void Scalar(std::int64_t& value, Range range) override {
        const std::int64_t before = value;
        Number(value, "a whole number");
        // The limit above is unsigned, so only positive values are compared with it; -1 would turn
        // into a huge number. With a range of 0 to 255, a typed 300 is refused and the old value
        // returns.
        const bool isTooMuch = value > 0 && std::uint64_t(value) > range.most;
        // An unchanged value is not refused, even if it already lies outside the range.
        if (value == before || (value >= range.least && !isTooMuch)) return;
        value = before;
        rows.Refuse(Format("{0} takes {1} to {2}", path, range.least, range.most));
    }
    void Scalar(double& value) override { Number(value, "a number"); }
    void Scalar(float& value) override { Number(value, "a number"); }
    void Scalar(std::string& value) override {
        if (auto now = Written()) value = *now;
        rows.AddField(path, value);
    }
    void Scalar(JsonText& value) override {
        if (auto now = Written()) value.text = JsonDocument(*now).Root().ToText();
        rows.AddField(path, value.text);
    }
    void Scalar(int& value, const EnumNames& names) override {
        if (auto now = Written(); now && !names.FromText(*now, value)) rows.Refuse(path + " has no value \"" + *now + "\"");
        rows.AddField(path, std::string(names.ToText(value)));
    }

    DebugRows& rows;
    std::string path;
    std::vector<std::size_t> lengths;
    std::vector<int> numbers;   // of the items, in each list around
    const bool isChecked;
    bool hasChanged = false;
};

bool DebugRows::Inspect(const std::string& name, void* record, DescribeRecord describe, bool isChecked) {
    Inspector inspector(*this, name, isChecked);
    describe(record, inspector);
    return inspector.HasChanged();
}

}
