// protoc --plugin=protoc-gen-velmora --velmora_out=DIR FILES: the message classes of the game.
// A class stands under its file's name: #include "messages/WalletState.h", for the server's "messages/tournament-grpc-model/model.h".
#include <algorithm>
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>
#include <map>
#include <set>

using namespace google::protobuf;
using std::string;
using std::to_string;

/// Every other type is known by its bare name in the whole game; these words stay in their package.
static const std::set<string> General = {"Info", "Reward", "Shop", "Tournament", "UserInfo"};

// Group1.cpp to Group8.cpp are written however many files there are, so a build can list them
// beforehand.
static constexpr size_t Groups = 8;   // sources that the message classes are compiled in

// ---- names

/// july_4 gives July4, ATT_skips gives ATTSkips.
static string Accessor(const string& name) {
    string accessor;
    bool upper = true;
    for (char c : name) {
        if (c != '_') accessor += upper ? char(toupper(c)) : c;
        // A letter after a digit begins a new word, too: day2reward gives Day2Reward.
        upper = c == '_' || isdigit(c);
    }
    return accessor;
}

/// UniqueHotelTVState gives unique_hotel_tv_state.
static string SnakeCase(const string& accessor) {
    string snake;
    for (size_t i = 0; i < accessor.size(); ++i) {
        // A capital after anything but a capital begins a word: the T of HotelTV, or the R of
        // Day2Reward, which gives day2_reward.
        bool afterWord = i > 0 && isupper(accessor[i]) && !isupper(accessor[i - 1]);
        // In a run of capitals the last one belongs to the word that follows: in TVState the S is
        // followed by a small t, so the line goes before S and not before V.
        bool lastCapital = i > 0 && isupper(accessor[i]) && i + 1 < accessor.size() && islower(accessor[i + 1]);
        if (afterWord || lastCapital) snake += '_';
        snake += char(tolower(accessor[i]));
    }
    return snake;
}

/// LEAGUE_IRON of League gives Iron.
static string EnumMember(const EnumValueDescriptor* value) {
    // First the type's name is skipped at the front of the value's, whatever the case and the
    // underscores; then the rest is put in camel case.
    string name = value->name();
    size_t at = 0;
    for (char c : value->type()->name()) {
        while (at < name.size() && name[at] == '_') ++at;
        if (at == name.size() || tolower(name[at++]) != tolower(c)) {
            // A value that doesn't begin with the type's name keeps its whole name: IRON of League
            // gives Iron as well.
            at = 0;
            break;
        }
    }
    while (at < name.size() && name[at] == '_') ++at;
    // Without the prefix nothing would be left of LEAGUE, and LEAGUE_2 would begin with a digit,
    // which no C++ name may. Both keep it and give League and League2.
    if (at == name.size() || isdigit(name[at])) at = 0;

    string member;
    // Holds the character before in the source name, not the one written. So IN_PROGRESS gives
    // InProgress, and a capital after a small letter stays: InProgress remains as it is.
    char before = '_';
    for (; at < name.size(); before = name[at++])
        if (name[at] != '_')
            member += char(before == '_' || isdigit(before) ? toupper(name[at]) : islower(before) ? name[at] : tolower(name[at]));
    return member;
}

// The search goes on behind what was put in, so the replacement is never searched itself. The text
// to be replaced must not be empty, else the loop would not end.
static string Replace(string text, const string& what, const string& with) {
    for (size_t at = 0; (at = text.find(what, at)) != string::npos; at += with.size()) text.replace(at, what.size(), with);
    return text;
}

// The package velmora.protobuf.state becomes velmora::state, and tournaments becomes
// velmora::tournaments.
static string Namespace(const FileDescriptor* file) {
    return Replace("velmora." + Replace(file->package(), "velmora.protobuf.", ""), ".", "::");
}

/// Nested types stand beside their outer one as Outer_Inner, so that they can be declared ahead.
template <class D> static string Name(const D* type) {
    // The outer type of an enum is a message, so the recursion goes on with Descriptor: C in B in
    // A gives A_B_C.
    return type->containing_type() ? Name(type->containing_type()) + "_" + type->name() : type->name();
}
// The leading colons make the name start from the global namespace, so it means the same in
// whichever namespace it is written.
template <class D> static string FullName(const D* type) { return "::" + Namespace(type->file()) + "::" + Name(type); }

/// Where the classes of a file stand.
static string Header(const FileDescriptor* file) {
    // Files of the saved state lose all their folders, the others only the first one:
    // a/b/model.proto gives messages/b/model.h. Without a slash the search gives npos, and npos +
    // 1 is 0, so the whole path stays.
    string path = compiler::StripProto(file->name()), state = "/ProtoFiles/state/";
    bool saved = path.find(state) != string::npos;
    return "messages/" + path.substr((saved ? path.rfind('/') : path.find('/')) + 1) + ".h";
}

/// PlayerStateReflection, ModelReflection: what describes a whole file.
static string Holder(const FileDescriptor* file) {
    // Only the last part of the path counts. The holder stands in the namespace of its file, which
    // keeps two files called model apart if their packages differ.
    string path = compiler::StripProto(file->name());
    return Accessor(path.substr(path.rfind('/') + 1)) + "Reflection";
}

// ---- types

static string Kind(const FieldDescriptor* field) {
    // Goes by the declared type and not by the C++ one, as sint32 and int32 share the latter but
    // are written differently. The empty answer makes Refusal turn the field down.
    switch (field->type()) {
        case FieldDescriptor::TYPE_BOOL: return "Bool";
        case FieldDescriptor::TYPE_INT32: return "Int32";
        case FieldDescriptor::TYPE_ENUM: return "Enum";
        case FieldDescriptor::TYPE_INT64: return "Int64";
        case FieldDescriptor::TYPE_UINT64: return "UInt64";
        case FieldDescriptor::TYPE_FLOAT: return "Float";
        case FieldDescriptor::TYPE_DOUBLE: return "Double";
        case FieldDescriptor::TYPE_STRING: return "String";
        case FieldDescriptor::TYPE_BYTES: return "Bytes";
        case FieldDescriptor::TYPE_MESSAGE: return "Message";
        default: return "";
    }
}

// True for bytes as well, since both are strings in C++; Writing tells them apart by the declared
// type.
static bool IsText(const FieldDescriptor* field) { return field->cpp_type() == FieldDescriptor::CPPTYPE_STRING; }
static bool IsReal(const FieldDescriptor* field) {
    return field->cpp_type() == FieldDescriptor::CPPTYPE_FLOAT || field->cpp_type() == FieldDescriptor::CPPTYPE_DOUBLE;
}

// The C++ type of a single value. Enums and messages come with their full names, because a field
// may use a type of another package.
static string ValueType(const FieldDescriptor* field) {
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_BOOL: return "bool";
        case FieldDescriptor::CPPTYPE_INT32: return "std::int32_t";
        case FieldDescriptor::CPPTYPE_ENUM: return FullName(field->enum_type());
        case FieldDescriptor::CPPTYPE_INT64: return "std::int64_t";
        case FieldDescriptor::CPPTYPE_UINT64: return "std::uint64_t";
        case FieldDescriptor::CPPTYPE_FLOAT: return "float";
        case FieldDescriptor::CPPTYPE_DOUBLE: return "double";
        case FieldDescriptor::CPPTYPE_STRING: return "std::string";
        case FieldDescriptor::CPPTYPE_MESSAGE: return FullName(field->message_type());
        default: return "";
    }
}

// Maps are asked for first, because a map field counts as repeated, too. A map of int32 to a
// message gives RecordMap, a repeated string gives Values<std::string>, and a single message gives
// Shared.
static string MemberType(const FieldDescriptor* field) {
    bool record = field->type() == FieldDescriptor::TYPE_MESSAGE;
    if (field->is_map()) {
        const FieldDescriptor *key = field->message_type()->map_key(), *value = field->message_type()->map_value();
        // Enum values of a map are kept as plain numbers; the table of fields still names their
        // enum.
        if (value->enum_type()) return "Map<" + ValueType(key) + ", std::int32_t>";
        return (value->message_type() ? "RecordMap<" : "Map<") + ValueType(key) + ", " + ValueType(value) + ">";
    }
    if (field->is_repeated()) return (record ? "List<" : "Values<") + ValueType(field) + ">";
    return record ? "Shared<" + ValueType(field) + ">" : ValueType(field);
}

// Gives the reason why a field can't be generated, or an empty string if it can. GenerateAll puts
// the field's name before it.
static string Refusal(const FieldDescriptor* field) {
    const Descriptor* entry = field->is_map() ? field->message_type() : nullptr;
    if (Kind(field).empty()) return "the messages know no such type";
    if (field->is_repeated() && field->type() == FieldDescriptor::TYPE_BOOL) return "lists of truth values are not supported";
    if (entry && entry->map_key()->type() != FieldDescriptor::TYPE_INT32 && !IsText(entry->map_key()))
        return "maps have int32 or string keys";
    // An optional field of proto3 is caught as well, since protoc puts it into a oneof of its own.
    if (field->containing_oneof()) return "oneof and optional are not supported";
    return "";
}

/// The types of one file, nested ones after their outer one.
struct Types {
    std::vector<const Descriptor*> messages;
    std::vector<const EnumDescriptor*> enums;

    // Enums at the top of the file come first, then those inside messages, in the order in which
    // Add meets them.
    explicit Types(const FileDescriptor* file) {
        for (int i = 0; i < file->enum_type_count(); ++i) enums.push_back(file->enum_type(i));
        for (int i = 0; i < file->message_type_count(); ++i) Add(file->message_type(i));
    }
    void Add(const Descriptor* message) {
        // For each map field protoc adds a hidden message of key and value. It gets no class,
        // because MemberType makes a map of the field.
        if (message->options().map_entry()) return;
        messages.push_back(message);
        for (int i = 0; i < message->enum_type_count(); ++i) enums.push_back(message->enum_type(i));
        for (int i = 0; i < message->nested_type_count(); ++i) Add(message->nested_type(i));
    }
};

// By number for the tables and the write functions, otherwise in the order of declaration, which
// the members of a class follow.
static std::vector<const FieldDescriptor*> Fields(const Descriptor* message, bool byNumber) {
    std::vector<const FieldDescriptor*> fields;
    for (int i = 0; i < message->field_count(); ++i) fields.push_back(message->field(i));
    if (byNumber) std::ranges::sort(fields, {}, &FieldDescriptor::number);
    return fields;
}

/// Names that are words of the language get a line at their end.
static string Member(const FieldDescriptor* field) {
    static const std::set<string> words = {
        "auto",  "bool",   "case",   "char",   "class",     "default",  "delete",   "double",   "enum",   "explicit", "export",
        "float", "friend", "int",    "long",   "namespace", "new",      "operator", "private",  "public", "register", "return",
        "short", "signed", "static", "struct", "switch",    "template", "this",     "typename", "union",  "unsigned", "using"};
    // A field called new becomes the member new_. Only the C++ name changes: the table of fields
    // keeps the names without the line.
    return field->json_name() + (words.contains(field->json_name()) ? "_" : "");
}

// ---- writing

using Text = std::map<string, string>;
using Files = std::vector<const FileDescriptor*>;

// Filled by CountNames over all files of the run, and read by Declare. Types of the same name in
// two packages count 2, so neither gets a bare name.
static std::map<string, int> Uses;   // how many types have the name

static void CountNames(const Files& files) {
    for (auto* file : files) {
        for (auto* type : Types(file).enums) ++Uses[Name(type)];
        for (auto* type : Types(file).messages) ++Uses[Name(type)];
    }
}

/// Every type of the file, declared ahead.
static void Declare(const FileDescriptor* file, io::Printer& out) {
    // Collects the using lines for namespace velmora, which can be written only after the
    // package's own namespace is closed.
    string known;
    auto declare = [&](auto* type, const char* line) {
        out.Print(line, "name", Name(type));
        // A type that isn't among the files of this run counts 0 and gets no bare name either. The
        // two characters cut off are the leading colons.
        if (Uses[Name(type)] == 1 && !General.contains(Name(type))) known += "using " + FullName(type).substr(2) + ";\n";
    };
    out.Print("namespace $space$ {\n", "space", Namespace(file));
    for (auto* type : Types(file).enums) declare(type, "enum class $name$ : int;\n");
    for (auto* type : Types(file).messages) declare(type, "struct $name$;\n");
    out.Print("}\n");
    if (!known.empty()) out.Print("namespace velmora {\n$known$}\n", "known", known);
}

// Each member brings its comma in front, so the list can follow the name directly, as in
// ENUM(League, Iron = 1, Gold = 2). DescriptorOf takes a value only for its type, so that generic
// code finds the descriptor by overload.
static void WriteEnum(const EnumDescriptor* type, io::Printer& out) {
    string members;
    for (int i = 0; i < type->value_count(); ++i)
        members += ", " + EnumMember(type->value(i)) + " = " + to_string(type->value(i)->number());
    out.Print(Text{{"name", Name(type)}, {"members", members}}, R"(
ENUM($name$$members$);
extern const EnumDescriptor $name$Descriptor;
inline const EnumDescriptor& DescriptorOf($name$) { return $name$Descriptor; }
)");
}

// Members stand in the order of declaration, while the table of fields goes by number; offsetof in
// WriteFieldRow connects the two.
static void WriteClass(const Descriptor* type, io::Printer& out) {
    string inner, members, numbers;
    // Outer_Inner is the real class, and this alias lets code write Outer::Inner.
    auto nested = [&](auto* one) { inner += "    using " + one->name() + " = " + Name(one) + ";\n"; };
    for (int i = 0; i < type->enum_type_count(); ++i) nested(type->enum_type(i));
    for (int i = 0; i < type->nested_type_count(); ++i)
        if (!type->nested_type(i)->options().map_entry()) nested(type->nested_type(i));
    for (auto* field : Fields(type, false)) {
        // Numbers, truth values and enums need the braces to begin at zero, because the class has
        // a constructor of its own that doesn't set them.
        const bool number = !field->is_repeated() && !field->message_type() && !IsText(field);
        members += "    " + MemberType(field) + " " + Member(field) + (number ? "{}" : "") + ";\n";
        numbers += (numbers.empty() ? "" : ", ") + Accessor(field->name()) + "FieldNumber = " + to_string(field->number());
    }
    // A message without fields gets no enum at all instead of an empty one.
    if (!numbers.empty()) numbers = "    enum { " + numbers + " };\n";
    out.Print(Text{{"name", Name(type)}, {"inner", inner}, {"members", members}, {"numbers", numbers}}, R"(
struct $name$ final : Message {
$inner$$members$$numbers$
    static const MessageDescriptor Descriptor;
    $name$();
    $name$(const $name$& other);
    $name$& operator=(const $name$& other);
    ~$name$();
    Shared<$name$> Clone() const;
};
)");
}

// The header of a file doesn't include those of its imports. It declares their types ahead, which
// C++ allows any number of times, so many headers may declare the same type. The sources include
// the full headers, see WriteGroup.
static void WriteHeader(const FileDescriptor* file, io::Printer& out) {
    const Types types(file);
    out.Print("#pragma once\n#include \"engine/message/Message.h\"\n#include \"engine/record/Enum.h\"\n\n");
    for (int i = 0; i < file->dependency_count(); ++i) Declare(file->dependency(i), out);
    Declare(file, out);
    out.Print("\nnamespace $space$ {\n", "space", Namespace(file));
    // Enums go before the classes, so that they are defined where a class has them as members.
    for (auto* type : types.enums) WriteEnum(type, out);
    for (auto* type : types.messages) WriteClass(type, out);
    out.Print("\nstruct $holder$ {\n    static const FileDescriptor Descriptor;\n};\n\n}\n", "holder", Holder(file));
}

// The table has the values' names as the .proto file spells them, such as LEAGUE_IRON, and not the
// C++ ones. The descriptor is visible to other sources because the header has declared it extern;
// a const would otherwise stay private to its source.
static void WriteEnumTable(const EnumDescriptor* type, io::Printer& out) {
    string values;
    for (int i = 0; i < type->value_count(); ++i)
        values += "    {" + to_string(type->value(i)->number()) + ", \"" + type->value(i)->name() + "\"},\n";
    out.Print(Text{{"name", Name(type)}, {"values", values}}, R"(
static constexpr EnumDescriptor::Value $name$Values[] = {
$values$};
constinit const EnumDescriptor $name$Descriptor{"$name$", $name$Values};
)");
}

static void WriteFieldRow(const FieldDescriptor* field, io::Printer& out) {
    // For a map, the kind, message and enum in the row are those of its value, and the key has a
    // kind of its own. Without a map the key says Int32, which merely fills the place.
    const FieldDescriptor* value = field->is_map() ? field->message_type()->map_value() : field;
    const string accessor = Accessor(field->name());
    // The rows are sorted by number, so place keeps the index of declaration. The four names may
    // differ: july_4 has july_4, july4, july4 and July4, in the order of .proto, JSON, snake case
    // and accessor.
    out.Print(
        Text{{"number", to_string(field->number())},
             {"class", Name(field->containing_type())},
             {"member", Member(field)},
             {"place", to_string(field->index())},
             {"shape", field->is_map()        ? "Map"
                       : field->is_repeated() ? "List"
                                              : "One"},
             {"kind", Kind(value)},
             {"key", field->is_map() ? Kind(field->message_type()->map_key()) : "Int32"},
             {"names", "\"" + field->name() + "\", \"" + field->json_name() + "\", \"" + SnakeCase(accessor) + "\", \"" + accessor + "\""},
             {"message", value->message_type() ? "&" + FullName(value->message_type()) + "::Descriptor" : "nullptr"},
             {"enum", value->enum_type() ? "&" + FullName(value->enum_type()) + "Descriptor" : "nullptr"}},
        "    {$number$, offsetof($class$, $member$), $place$, FieldShape::$shape$, FieldKind::$kind$, FieldKind::$key$, $names$, "
        "$message$, $enum$},\n");
}

/// How the write function writes a field: the plain ones at once, the others by the table.
static string Writing(const FieldDescriptor* field, size_t row) {
    const string place = "(" + to_string(field->number()) + ", m." + Member(field) + ")";
    // Has to come before the question for messages, since lists and maps of messages go by the
    // table, too. The row must be the index in the table, which is why WriteMessage counts both in
    // the order of numbers.
    if (field->is_repeated() || IsReal(field)) return "Field(m, " + Name(field->containing_type()) + "Fields[" + to_string(row) + "])";
    if (field->message_type()) return "Part" + place;
    // An enum class needs the explicit cast. A negative int32 is widened with its sign, so -1
    // fills all 64 bits, as the wire format wants it.
    if (!IsText(field)) return "Number(" + to_string(field->number()) + ", std::uint64_t(m." + Member(field) + "))";
    return (field->type() == FieldDescriptor::TYPE_BYTES ? "Bytes" : "Text") + place;
}

static void WriteMessage(const Descriptor* type, io::Printer& out) {
    const auto fields = Fields(type, true);
    const string name = Name(type);
    // C++ knows no arrays of length zero, so a message without fields has no table, and its
    // descriptor gets empty braces instead.
    if (!fields.empty()) out.Print("\nstatic constexpr FieldDescriptor $name$Fields[] = {\n", "name", name);
    for (auto* field : fields) WriteFieldRow(field, out);
    if (!fields.empty()) out.Print("};");

    string writing;   // the last first
    // Fields 1, 2 and 5 are written as 5, 2, 1, while row still counts from the front of the
    // table. Testing before the decrement lets the unsigned row end at 0 and copes with no fields.
    for (size_t row = fields.size(); row-- > 0;) writing += "    out." + Writing(fields[row], row) + ";\n";
    // The path is the full name without package and dot: a.b.Outer.Inner of package a.b gives
    // Outer.Inner. With constinit the compiler rejects a descriptor that would need code at the
    // start, so descriptors of different sources may point to each other in whatever order they
    // are linked.
    out.Print(Text{{"name", name},
                   {"path", type->full_name().substr(type->file()->package().size() + 1)},
                   {"fields", fields.empty() ? "{}" : name + "Fields"},
                   {"writing", writing}},
              R"(
static void $name$Write(MessageWriter& out, const Message& message) {
    [[maybe_unused]] auto& m = static_cast<const $name$&>(message);
$writing$}
constinit const MessageDescriptor $name$::Descriptor{
    "$path$", $fields$,
    [] { return static_cast<Message*>(new $name$); },
    [](Message* message) { delete static_cast<$name$*>(message); },
    $name$Write};
$name$::$name$() : Message(Descriptor) {}
$name$::$name$(const $name$& other) : Message(Descriptor) { MergeFrom(other); }
$name$& $name$::operator=(const $name$& other) { return static_cast<$name$&>(Message::operator=(other)); }
$name$::~$name$() = default;
Shared<$name$> $name$::Clone() const { return Shared<$name$>::New(*this); }
)");
}

static void WriteFileTable(const FileDescriptor* file, const Types& types, io::Printer& out) {
    // Prints an array and returns its name, or empty braces if there is nothing to list. Because
    // it prints at once, the three calls must be finished before the descriptor that uses the
    // names is begun.
    auto list = [&](const string& what, const string& type, const string& items) {
        const string name = Holder(file) + what;
        if (items.empty()) return string("{}");
        out.Print("\nstatic constexpr const $type$* $name$[] = {$items$};", "type", type, "name", name, "items", items);
        return name;
    };
    string imports, messages, enums;
    for (int i = 0; i < file->dependency_count(); ++i)
        imports += "&" + Namespace(file->dependency(i)) + "::" + Holder(file->dependency(i)) + "::Descriptor, ";
    for (auto* type : types.messages) messages += "&" + Name(type) + "::Descriptor, ";
    for (auto* type : types.enums) enums += "&" + Name(type) + "Descriptor, ";
    // From here on each string holds the name of its array, such as ModelReflectionImports, and no
    // longer the items.
    imports = list("Imports", "FileDescriptor", imports);
    messages = list("Messages", "MessageDescriptor", messages);
    enums = list("Enums", "EnumDescriptor", enums);
    out.Print(Text{{"holder", Holder(file)},
                   {"file", file->name()},
                   {"package", file->package()},
                   {"imports", imports},
                   {"messages", messages},
                   {"enums", enums}},
              R"(
constinit const FileDescriptor $holder$::Descriptor{"$file$", "$package$", $imports$, $messages$, $enums$};
)");
}

static void WriteGroup(const Files& files, io::Printer& out) {
    // A set, since files of one group often share imports. The imports' headers are needed in
    // full, because the tables take the addresses of static members of their classes.
    std::set<string> headers;
    for (auto* file : files) {
        headers.insert(Header(file));
        for (int i = 0; i < file->dependency_count(); ++i) headers.insert(Header(file->dependency(i)));
    }
    out.Print("#include \"engine/message/Writer.h\"\n");
    for (auto& header : headers) out.Print("#include \"$header$\"\n", "header", header);
    for (auto* file : files) {
        const Types types(file);
        out.Print("\nnamespace $space$ {\n", "space", Namespace(file));
        for (auto* type : types.enums) WriteEnumTable(type, out);
        for (auto* type : types.messages) WriteMessage(type, out);
        WriteFileTable(file, types, out);
        out.Print("\n}\n");
    }
}

// Lists the descriptor of each file of the run, in the order protoc gave them, so that the game
// can reach the whole schema from one span.
static void WriteFileList(const Files& files, io::Printer& out) {
    out.Print("#include \"engine/message/Descriptor.h\"\n");
    for (auto* file : files) out.Print("#include \"$header$\"\n", "header", Header(file));
    out.Print("\nnamespace velmora {\n\nstatic constexpr const FileDescriptor* files[] = {\n");
    for (auto* file : files) out.Print("    &$space$::$holder$::Descriptor,\n", "space", Namespace(file), "holder", Holder(file));
    out.Print("};\nconstinit const std::span<const FileDescriptor* const> SchemaFiles = files;\n\n}\n");
}

class Generator : public compiler::CodeGenerator {
public:
    // One file alone is treated as a run of one, with all groups written.
    bool Generate(const FileDescriptor* file, const string& options, compiler::GeneratorContext* context, string* error) const override {
        return GenerateAll({file}, options, context, error);
    }

    bool GenerateAll(const Files& files, const string&, compiler::GeneratorContext* context, string* error) const override {
        // All fields are checked before the first output is opened, so a refused one leaves no
        // half of the classes behind.
        for (auto* file : files)
            for (auto* message : Types(file).messages)
                for (auto* field : Fields(message, false))
                    if (string refusal = Refusal(field); !refusal.empty()) {
                        *error = field->full_name() + ": " + refusal;
                        return false;
                    }

        auto write = [&](const string& name, auto body, const auto& what) {
            // Open hands over ownership of the stream. The printer is declared after it and so is
            // destroyed first, when it gives the unused rest of its buffer back to the stream.
            std::unique_ptr<io::ZeroCopyOutputStream> stream(context->Open("messages/" + name));
            io::Printer out(stream.get(), '$');
            body(what, out);
        };
        // Must come before the headers, as Declare decides by these counts which types get a bare
        // name.
        CountNames(files);
        write("Files.cpp", WriteFileList, files);
        // Header begins with the folder that write puts in front as well, so it is cut off here.
        for (auto* file : files) write(Header(file).substr(strlen("messages/")), WriteHeader, file);
        for (size_t group = 0; group < Groups; ++group) {
            // Each group begins where the one before it ends, so no file is lost or compiled
            // twice. Twenty files give the bounds 0, 2, 5 and so on up to 17 and 20; with fewer
            // than eight files some groups are empty but are still written.
            auto begin = files.begin() + files.size() * group / Groups, end = files.begin() + files.size() * (group + 1) / Groups;
            write("Group" + to_string(group + 1) + ".cpp", WriteGroup, Files(begin, end));
        }
        return true;
    }
};

// PluginMain reads the request from standard input and answers on standard output, so nothing else
// may be printed there.
int main(int argc, char** argv) {
    Generator generator;
    return compiler::PluginMain(argc, argv, &generator);
}
