/*
 * Turns JSON templates into trees of NodePlan and keeps each result under its file and data.
 * ReadPlan looks among the kept plans first; otherwise the text is read, the data is put in for
 * "$name", and a PlanReader walks through the record. A node that names a template calls ReadPlan
 * again, so templates nest, and a list of the keys being read stops those that contain themselves.
 * Mistakes are thrown as exceptions, those in a node with its place.
 */
#include "engine/ui/NodePlan.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/record/Json.h"
#include "engine/ui/BoxKeys.h"
#include <algorithm>
#include <memory>
#include <stdexcept>
#include <unordered_set>

namespace velmora {

void NodePlan::Refuse(const std::string& why) const { throw std::runtime_error(where + ": " + why); }

namespace {

std::string FileOf(const std::string& key) { return Folders::AssetFile(key + ".json"); }

// A std::map leaves its entries where they are when others come. That is needed, as ReadPlan hands
// out references and nested templates add plans while an outer one is still being read.
std::map<std::string, NodePlan>& ReadPlans() {
    static std::map<std::string, NodePlan> plans;
    return plans;
}

/// Reads one file. Whatever it refuses, it tells where.
class PlanReader {
public:
    explicit PlanReader(std::string file) : where(std::move(file)) {}

    void Read(Json record, NodePlan& plan) {
        if (!record.IsRecord()) Refuse("a node is a record");
        // The template comes first, so that the keys of the record overwrite what it says. It
        // replaces the whole plan, its `where` too, which is why the place is set after it.
        if (Json from = record["template"]) Include(from, record, plan);
        plan.where = where;
        for (Json value : record) ReadKey(value.GetKey(), value, plan);
    }

private:
    using ReadValue = void (PlanReader::*)(Json value, NodePlan& plan);
    struct Key {
        std::string_view name;
        ReadValue read;
    };
    static const Key keys[];

    [[noreturn]] void Refuse(const std::string& why) const { throw std::runtime_error(where + ": " + why); }

    void ReadKey(std::string_view name, Json value, NodePlan& plan);

    void Include(Json from, Json record, NodePlan& plan) {
        const std::string key = Text(from), data = record["data"] ? record["data"].ToText() : "";
        if (key.empty()) return;   // "$board", and nobody has given one
        if (!HasPlan(key)) Refuse("there is no template " + key);
        // A part's data is not checked, nor is data with which this template has been read before.
        // Otherwise a misspelt name would be dropped without a word.
        if (!data.empty() && !record["part"] && !ReadPlans().contains(FileOf(key) + data)) CheckData(record["data"], key);
        // This is a copy: the keys that follow change this node and leave the kept plan as it is
        // for others.
        plan = ReadPlan(key, data);
    }
    /// That of a part may also be for its component.
    void CheckData(Json data, const std::string& key) {
        // Looks for the name in quotes in the raw text of this one file. A "$name" that stands
        // just in a template nested in it does not count.
        const std::string text = ReadWhole(FileOf(key)).value_or("");
        for (Json value : data)
            if (std::string name(value.GetKey()); text.find("\"$" + name + "\"") == text.npos) Refuse(key + " has no \"$" + name + "\"");
    }

    std::string Text(Json value) const {
        if (!value.IsText()) Refuse(std::string(value.GetKey()) + " must be a text, not " + value.ToText());
        return std::string(value.GetText());
    }
    std::string Record(Json value) const {
        if (!value.IsRecord()) Refuse(std::string(value.GetKey()) + " must be a record, not " + value.ToText());
        return value.ToText();
    }
    void Numbers(std::string_view name, Json value, std::initializer_list<float*> numbers) const {
        auto number = numbers.begin();
        for (Json item : value) {
            if (number == numbers.end() || (item.GetKind() != Json::Whole && item.GetKind() != Json::Real)) break;
            **number++ = float(item.GetNumber());
        }
        if (!value.IsList() || number != numbers.end())
            Refuse(std::string(name) + " must be " + std::to_string(numbers.size()) + " numbers, not " + value.ToText());
    }

    // There is one ReadMember for each kind of member that a box key may point to. ReadKey lets
    // the type of the member choose, so a new type in Box needs one more here.
    void ReadMember(std::string_view, Json value, std::string& text) const { text = Text(value); }
    void ReadMember(std::string_view name, Json value, Vec2& vector) const { Numbers(name, value, {&vector.x, &vector.y}); }
    void ReadMember(std::string_view name, Json value, float& number) const {
        if (value.GetKind() != Json::Whole && value.GetKind() != Json::Real)
            Refuse(std::string(name) + " must be a number, not " + value.ToText());
        number = float(value.GetNumber());
    }
    void ReadMember(std::string_view name, Json value, bool& flag) const {
        if (value.GetKind() != Json::Bool) Refuse(std::string(name) + " must be true or false, not " + value.ToText());
        flag = value.GetBool();
    }
    template <class E>
    requires std::is_enum_v<E>
    void ReadMember(std::string_view name, Json value, E& member) const {
        if (!FromText(Text(value), member)) Refuse("there is no " + std::string(name) + " " + value.ToText());
    }
    void ReadMember(std::string_view name, Json value, Color& color) const {
        std::string text = Text(value);
        try {
            // The "#" may be left out: "ff8800" is read as "#ff8800". What ToColor throws knows no
            // place, so it is thrown again through Refuse, which adds it.
            color = ToColor(text.starts_with('#') ? text : "#" + text);
        } catch (const std::exception& error) { Refuse(std::string(name) + ": " + error.what()); }
    }

    void ReadName(Json value, NodePlan& plan) { plan.name = Text(value); }
    void ReadActive(Json value, NodePlan& plan) { ReadMember("active", value, plan.isActive); }
    void ReadAlpha(Json value, NodePlan& plan) { ReadMember("alpha", value, plan.alpha); }
    void ReadTerm(Json value, NodePlan& plan) { plan.term = Text(value); }
    void ReadSlot(Json value, NodePlan& plan) { plan.slot = Text(value); }
    void ReadData(Json value, NodePlan& plan) { plan.data = Record(value); }
    void ReadNothing(Json, NodePlan&) {}
    void ReadPlace(Json value, NodePlan& plan) {
        // A node with "at" floats. Its four numbers are the anchor and then the shift: [1, 0, 6,
        // -4] is anchor {1, 0} and shift {6, -4}.
        plan.box.isFloating = true;
        Numbers("at", value, {&plan.box.anchor.x, &plan.box.anchor.y, &plan.box.shift.x, &plan.box.shift.y});
    }
    void ReadPart(Json value, NodePlan& plan) {
        // Parts named here replace those of the template, they are not added to them. One text
        // counts as a list of one.
        plan.parts.clear();
        if (value.IsList())
            for (Json part : value) plan.parts.push_back(Text(part));
        else plan.parts.push_back(Text(value));
    }
    void ReadLists(Json value, NodePlan& plan) {
        Record(value);
        for (Json list : value) {
            // A list of the same name from the template is replaced as a whole; its lists with
            // other names stay.
            std::vector<std::string>& items = plan.lists[std::string(list.GetKey())];
            items.clear();
            for (Json item : list) items.push_back(Record(item));
        }
    }
    void ReadComponents(Json value, NodePlan& plan) {
        Record(value);
        // Components are added behind those of the template. In a list `index` counts from 0, so
        // {"A": [{}, {}]} gives A 0 and A 1; a single record has index 0, even if the template has
        // brought an A already.
        for (Json component : value) {
            std::string type(component.GetKey());
            int index = 0;
            if (!component.IsList()) plan.components.push_back({type, Record(component)});
            else
                for (Json one : component) plan.components.push_back({type, Record(one), index++});
        }
    }
    void ReadChildren(Json value, NodePlan& plan) {
        if (!value.IsList()) Refuse("children must be a list");
        // `where` is the path for messages and grows on the way down, as in "menu.json/list/3". It
        // is built anew from `around` for each child and put back at the end, so the keys after
        // "children" tell the right place.
        std::string around = where;
        for (Json child : value) {
            std::string name(child["name"] ? child["name"].GetText() : child["part"].GetText());
            where = around + "/" + (name.empty() ? std::to_string(plan.children.size()) : name);
            // The reference holds while the child is read, as that adds to the child's own list
            // and not to this one.
            Read(child, plan.children.emplace_back());
        }
        where = around;
    }

    std::string where;
};

const PlanReader::Key PlanReader::keys[] = {
    {"name", &PlanReader::ReadName},         {"active", &PlanReader::ReadActive},    {"at", &PlanReader::ReadPlace},
    {"term", &PlanReader::ReadTerm},         {"part", &PlanReader::ReadPart},        {"slot", &PlanReader::ReadSlot},
    {"data", &PlanReader::ReadData},         {"lists", &PlanReader::ReadLists},      {"components", &PlanReader::ReadComponents},
    {"children", &PlanReader::ReadChildren}, {"alpha", &PlanReader::ReadAlpha},
    {"template", &PlanReader::ReadNothing},   // came first: the other keys change it
};

// Keys of the node are looked for before those of the box, so a name that stood in both tables
// would never reach the box. A name in neither is refused, which catches misspelt keys.
void PlanReader::ReadKey(std::string_view name, Json value, NodePlan& plan) {
    for (const Key& key : keys)
        if (key.name == name) return (this->*key.read)(value, plan);
    for (const BoxKey& key : boxKeys)
        if (key.name == name) return std::visit([&](auto member) { ReadMember(name, value, plan.box.*member); }, key.member);
    Refuse("unknown key \"" + std::string(name) + "\"");
}

/// Puts the values of the data where the text says "$name"; "$5" stays.
std::string Insert(const std::string& text, Json data) {
    // `done` is the end of what has been copied or replaced so far, and `mark` is the quote before
    // a "$".
    std::string out;
    std::size_t done = 0;
    for (std::size_t mark = 0; (mark = text.find("\"$", mark)) != text.npos; ++mark) {
        const std::size_t name = mark + 2;
        std::size_t end = name;
        while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
        // Left alone are a "$" with no name after it, a name that does not end at a quote, such as
        // "$a b", and one that begins with a digit. The text stays, and the search goes on one
        // character later.
        if (end == name || end == text.size() || text[end] != '"' || std::isdigit(static_cast<unsigned char>(text[name]))) continue;
        const Json value = data[std::string_view(text).substr(name, end - name)];
        // The quotes go together with the name, so that a value which is no text can stand there:
        // "size": "$s" with the list [3,4] becomes "size": [3,4]. A name without a value becomes
        // an empty text.
        out.append(text, done, mark - done) += value ? value.ToText() : "\"\"";
        done = end + 1;
        // The search goes on behind the closing quote of the old text. Inserted values are not
        // searched, so a "$name" in them stays.
        mark = end;
    }
    return out.append(text, done);
}

/// The templates that are being read, each inside the one before.
std::vector<std::string> reading;

// Keeps the key in `reading` as long as it lives, and takes it out again when an exception ends
// the reading. If a contains b and b contains a, the second a throws before it is added. The data
// does not matter here: a template may not contain itself with other data either.
struct Reading {
    explicit Reading(const std::string& key) {
        if (std::find(reading.begin(), reading.end(), key) != reading.end()) throw std::runtime_error(key + ".json contains itself");
        reading.push_back(key);
    }
    ~Reading() { reading.pop_back(); }
};

std::unique_ptr<JsonDocument> Parse(const std::string& key, const std::string& data) {
    std::optional<std::string> text = ReadWhole(FileOf(key));
    if (!text) throw std::runtime_error("there is no template " + key + ".json");
    JsonDocument values(data.empty() ? "{}" : data);
    try {
        return std::make_unique<JsonDocument>(Insert(*text, values.Root()));
    } catch (const std::exception& error) { throw std::runtime_error(key + ".json: " + error.what()); }
}

NodePlan ReadFile(const std::string& key, const std::string& data) {
    Reading guard(key);
    NodePlan plan;
    // The document lives until this statement ends. That is enough, as the plan keeps texts and
    // numbers of its own and no Json.
    PlanReader(key + ".json").Read(Parse(key, data)->Root(), plan);
    // "windows/Shop" gives "Shop". Without a slash rfind returns npos, and npos + 1 is 0, so the
    // whole key is the name.
    if (plan.name.empty()) plan.name = key.substr(key.rfind('/') + 1);
    return plan;
}

}

// Keys whose files have been found. A missing file is not noted, so it is looked for again at the
// next call.
static std::unordered_set<std::string> present;

/// What is missing may still come.
bool HasPlan(const std::string& key) { return present.contains(key) || (HasFile(FileOf(key)) && present.insert(key).second); }

const NodePlan& ReadPlan(const std::string& key, const std::string& data) {
    std::map<std::string, NodePlan>& plans = ReadPlans();
    // The data counts as it is written: the same values in another order make a plan of their own.
    std::string id = FileOf(key) + data;
    if (auto found = plans.find(id); found != plans.end()) return found->second;
    // ReadFile runs before the entry is made, so a template that is refused leaves none behind and
    // is read again next time.
    return plans.emplace(id, ReadFile(key, data)).first->second;
}

// Ends all references that ReadPlan has given out, so nobody may hold one across this call. Both
// stores go together: a file may have changed, and it may also be gone.
void ForgetPlans() {
    ReadPlans().clear();
    present.clear();
}

std::map<std::string, std::string> TextsIn(const std::string& record) {
    std::map<std::string, std::string> texts;
    if (record.empty()) return texts;
    JsonDocument document(record);
    // Values that are no texts are passed over in silence, so a number in the record does not
    // appear in the result.
    for (Json value : document.Root())
        if (value.IsText()) texts[std::string(value.GetKey())] = value.GetText();
    return texts;
}

}
