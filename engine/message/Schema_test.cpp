// Protobuf itself judges: what ours writes it reads as the same message, and the other way round.
#include "engine/message/Descriptor.h"
#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/text_format.h>
#include <google/protobuf/util/field_comparator.h>
#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>
#include <random>
#include <set>

namespace velmora {

namespace pb = google::protobuf;
using pb::util::MessageDifferencer;

// Seeded with 7, so a plain run draws the same data again. All tests share this generator, so a
// test run alone gets other messages than one that follows others.
static std::mt19937 random(7);
static int Dice(int sides) { return int(random() % sides); }

// The pieces are whole characters of one to four bytes, among them ones that JSON must escape. One
// call in four draws up to 59 pieces; 59 of four bytes make 236, so a length can need a varint of
// two bytes.
static std::string SomeText() {
    static const char* const bits[] = {"a", "Q", "0", "_", "\"", "\\", "\n", "é", "漢", "😀", " ", "\t"};
    std::string text;
    for (int count = Dice(4) ? Dice(12) : Dice(60); count-- > 0;) text += bits[Dice(12)];
    return text;
}

// A negative number takes ten bytes as a varint, and case 2 may use all 64 bits. For INT32 fields
// the result is cut to its low 32 bits.
static std::int64_t SomeNumber() {
    switch (Dice(6)) {
        case 0: return 0;
        case 1: return -Dice(100000);
        case 2: return std::int64_t(random()) << 32 | random();
        default: return Dice(1000);
    }
}

// NaN is never drawn, as it is unequal to itself and the JSON test compares with plain Equals. The
// last case scales by 2 to the power of -60 up to 19, so JSON text must keep enough digits to give
// the value back.
static double SomeReal() {
    switch (Dice(6)) {
        case 0: return 0;
        case 1: return INFINITY;
        case 2: return Dice(1000) / 7.0;
        default: return std::ldexp(random() / 3.0, Dice(80) - 60);
    }
}

// Number 5001 comes in two wire types with others between. The schema must not use 5001 to 5003,
// or these would be read as its own fields.
static void FillUnknown(pb::UnknownFieldSet& unknown) {
    unknown.AddVarint(5001, random());
    unknown.AddLengthDelimited(5002)->assign(SomeText());
    unknown.AddFixed32(5003, random());
    unknown.AddFixed64(5001, random());
}

// Works through reflection, so it needs no generated class. A field is left out one time in four.
// Messages at depth 4 get no messages of their own, which ends types that contain themselves.
static void Fill(pb::Message& message, bool unknown, int depth = 0) {
    const pb::Reflection& reflection = *message.GetReflection();
    if (unknown && Dice(3) == 0) FillUnknown(*reflection.MutableUnknownFields(&message));
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const pb::FieldDescriptor* field = message.GetDescriptor()->field(i);
        const bool many = field->is_repeated();
        if (Dice(4) == 0) continue;
        // A map gets up to 19 entries and another repeated field up to 4; from depth 2 on both get
        // at most 2, which keeps the nested messages small.
        for (int count = many ? Dice(depth > 1 ? 3 : field->is_map() ? 20 : 5) : 1; count-- > 0;) {
            // Takes the setter and the adder for one C++ type and calls the one that fits:
            // protobuf aborts when a setter meets a repeated field or an adder a single one.
            auto set = [&](auto one, auto add, auto value) {
                many ? (reflection.*add)(&message, field, value) : (reflection.*one)(&message, field, value);
            };
            using R = pb::Reflection;
            switch (field->cpp_type()) {
                case pb::FieldDescriptor::CPPTYPE_INT32: set(&R::SetInt32, &R::AddInt32, std::int32_t(SomeNumber())); break;
                case pb::FieldDescriptor::CPPTYPE_INT64: set(&R::SetInt64, &R::AddInt64, SomeNumber()); break;
                case pb::FieldDescriptor::CPPTYPE_UINT64: set(&R::SetUInt64, &R::AddUInt64, std::uint64_t(SomeNumber())); break;
                case pb::FieldDescriptor::CPPTYPE_BOOL: set(&R::SetBool, &R::AddBool, Dice(2) == 1); break;
                case pb::FieldDescriptor::CPPTYPE_FLOAT: set(&R::SetFloat, &R::AddFloat, float(SomeReal())); break;
                case pb::FieldDescriptor::CPPTYPE_DOUBLE: set(&R::SetDouble, &R::AddDouble, SomeReal()); break;
                // Up to 11, so the number may not be one the enum declares. Enums of proto3 are
                // open, and both sides must keep such a number.
                case pb::FieldDescriptor::CPPTYPE_ENUM: set(&R::SetEnumValue, &R::AddEnumValue, Dice(12)); break;
                case pb::FieldDescriptor::CPPTYPE_STRING: set(&R::SetString, &R::AddString, SomeText()); break;
                case pb::FieldDescriptor::CPPTYPE_MESSAGE:
                    if (depth < 4)
                        Fill(many ? *reflection.AddMessage(&message, field) : *reflection.MutableMessage(&message, field), unknown,
                             depth + 1);
                    break;
                // Of the C++ types only uint32 has no case, so a field of that type fails the test
                // here.
                default: ADD_FAILURE() << field->full_name();
            }
        }
    }
}

/// Dynamic messages keep map entries as they came; a map has one of each key, the last, with a value and nothing else.
static void SettleMaps(pb::Message& message) {
    const pb::Reflection& reflection = *message.GetReflection();
    std::vector<const pb::FieldDescriptor*> fields;
    reflection.ListFields(message, &fields);
    for (const pb::FieldDescriptor* field : fields) {
        if (field->cpp_type() != pb::FieldDescriptor::CPPTYPE_MESSAGE) continue;
        std::set<std::string> keys;
        // Counting down, the first entry met with a key is the last that came, and it stays. With
        // keys a, b, a the entry at 0 is the repeat: it changes places with the one at 2 and is
        // removed, which leaves the later a, then b.
        for (int i = field->is_repeated() ? reflection.FieldSize(message, field) : 1; i-- > 0;) {
            pb::Message& part = *(field->is_repeated() ? reflection.MutableRepeatedMessage(&message, field, i)
                                                       : reflection.MutableMessage(&message, field));
            if (field->is_map()) {
                part.GetReflection()->MutableUnknownFields(&part)->Clear();
                const pb::FieldDescriptor* value = field->message_type()->map_value();
                // An entry may come without its value. This makes an empty one present, because
                // the differencer tells absent from empty.
                if (value->message_type()) part.GetReflection()->MutableMessage(&part, value);
                std::string key;
                // The printed key serves for every key type; -1 is the index for a field that
                // isn't repeated.
                pb::TextFormat::PrintFieldValueToString(part, field->message_type()->map_key(), -1, &key);
                if (!keys.insert(key).second) {
                    // The entry that moves to i had a higher index, so it is settled already and
                    // the loop can go on below it.
                    reflection.SwapElements(&message, field, i, reflection.FieldSize(message, field) - 1);
                    reflection.RemoveLast(&message, field);
                    continue;
                }
            }
            SettleMaps(part);
        }
    }
}

/// Every message type of the schema, as ours and as protobuf knows it from the same files.
class Schema : public testing::Test {
protected:
    static void SetUpTestSuite() {
        pool = new pb::DescriptorPool;
        factory = new pb::DynamicMessageFactory(pool);
        // Found beside the executable, so the tests can be started from any folder.
        std::ifstream file(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "schema.pb", std::ios::binary);
        pb::FileDescriptorSet schema;
        ASSERT_TRUE(schema.ParseFromIstream(&file));
        // BuildFile needs the imports of a file in the pool already, so the set must list each
        // file after those it imports.
        for (auto& one : schema.file()) ASSERT_TRUE(pool->BuildFile(one)) << one.name();
    }

    template <class Check> static void ForEachType(Check check) {
        for (const FileDescriptor* file : SchemaFiles)
            for (const MessageDescriptor* type : file->messages) {
                const pb::Descriptor* same = pool->FindMessageTypeByName(std::string(file->package) + "." + type->name);
                ASSERT_TRUE(same) << type->name;
                SCOPED_TRACE(same->full_name());
                check(*type, *factory->GetPrototype(same));
                // An ASSERT inside the check leaves only the check, so the failure is looked for
                // here. It stays set: in the damage tests each later round also ends after its
                // first type.
                if (testing::Test::HasFailure()) return;
            }
    }

    static std::unique_ptr<pb::Message> Some(const pb::Message& prototype, bool unknown) {
        std::unique_ptr<pb::Message> message(prototype.New());
        Fill(*message, unknown);
        // Fill can draw one map key twice, so the maps are settled before anything is compared.
        SettleMaps(*message);
        return message;
    }

    static AnyRecord Read(const MessageDescriptor& type, const std::string& binary) {
        AnyRecord record(type.create());
        // A BadMessage isn't caught here: a whole message that can't be read fails the test.
        record.Get()->MergeFrom(binary);
        return record;
    }

    // Ours is judged by its bytes, which protobuf parses into a message of the same type. The
    // differencer matches map entries by key, whatever their order, and compares unknown fields
    // too.
    static void ExpectSame(const pb::Message& theirs, const Message& ours) {
        std::unique_ptr<pb::Message> back(theirs.New());
        ASSERT_TRUE(back->ParseFromString(ours.ToBinary()));
        std::string difference;
        pb::util::DefaultFieldComparator compare;
        // Damaged bytes can spell a NaN, which would otherwise differ from itself.
        compare.set_treat_nan_as_equal(true);
        MessageDifferencer judge;
        judge.set_field_comparator(&compare);
        judge.ReportDifferencesToString(&difference);
        EXPECT_TRUE(judge.Compare(theirs, *back)) << difference;
    }

    static inline pb::DescriptorPool* pool = nullptr;
    static inline pb::DynamicMessageFactory* factory = nullptr;
};

TEST_F(Schema, EveryMessageIsTheSameToProtobuf) {
    ForEachType([](const MessageDescriptor& type, const pb::Message& prototype) {
        for (int round = 0; round < 4; ++round) {
            auto theirs = Some(prototype, true);
            AnyRecord ours = Read(type, theirs->SerializeAsString());
            ExpectSame(*theirs, *ours.Get());
            // The sizes agree only if both leave out the same default values and pack the same
            // repeated fields.
            EXPECT_EQ(ours.Get()->CalculateSize(), theirs->ByteSizeLong());

            AnyRecord copy(type.create());
            copy.Get()->MergeFrom(*ours.Get());
            EXPECT_TRUE(*copy.Get() == *ours.Get());
            EXPECT_EQ(copy.Get()->GetHashCode(), ours.Get()->GetHashCode());
            // Equal bytes also demand that the copy writes its map entries in the same order.
            EXPECT_EQ(copy.Get()->ToBinary(), ours.Get()->ToBinary());

            auto other = Some(prototype, true);
            theirs->MergeFrom(*other);
            // Protobuf's merge puts the new map entries behind the old, so a key of both messages
            // stands twice until this keeps the one from `other`. Ours must come to the same
            // result by itself.
            SettleMaps(*theirs);
            copy.Get()->MergeFrom(*Read(type, other->SerializeAsString()).Get());
            ExpectSame(*theirs, *copy.Get());
        }
    });
}

TEST_F(Schema, EveryMessageIsTheSameInJson) {
    ForEachType([](const MessageDescriptor& type, const pb::Message& prototype) {
        // Without unknown fields: JSON has no place for them, and the comparisons below would
        // fail.
        auto theirs = Some(prototype, false);
        AnyRecord ours = Read(type, theirs->SerializeAsString());

        std::string text;
        ASSERT_TRUE(pb::util::MessageToJsonString(*theirs, &text).ok());
        AnyRecord fromTheirs(type.create()), fromSnakeCase(type.create());
        fromTheirs.Get()->MergeFromJson(text);
        // Both records are ours, one read from protobuf's JSON and one from its bytes, so a
        // difference lies in the reading of JSON.
        EXPECT_TRUE(*fromTheirs.Get() == *ours.Get()) << text;

        std::unique_ptr<pb::Message> fromOurs(prototype.New());
        auto status = pb::util::JsonStringToMessage(ours.Get()->ToJson(), fromOurs.get());
        EXPECT_TRUE(status.ok()) << status.ToString();
        EXPECT_TRUE(MessageDifferencer::Equals(*theirs, *fromOurs));

        // Protobuf takes no part in this one: ours must read back its own snake case text.
        fromSnakeCase.Get()->MergeFromSnakeCaseJson(ours.Get()->ToSnakeCaseJson());
        EXPECT_TRUE(*fromSnakeCase.Get() == *ours.Get()) << ours.Get()->ToSnakeCaseJson();
    });
}

TEST_F(Schema, DescribesEveryFieldAsTheSchemaDoes) {
    ForEachType([](const MessageDescriptor& type, const pb::Message& prototype) {
        auto fields = type.InDeclarationOrder();
        // Ends the check when the counts differ, as one index runs through both lists below.
        // Protobuf numbers its fields by their place in the declaration, not by field number.
        ASSERT_EQ(int(fields.size()), prototype.GetDescriptor()->field_count());
        for (std::size_t i = 0; i < fields.size(); ++i) {
            const pb::FieldDescriptor* field = prototype.GetDescriptor()->field(int(i));
            EXPECT_EQ(fields[i]->name, field->name());
            EXPECT_EQ(fields[i]->jsonName, field->json_name());
            EXPECT_EQ(int(fields[i]->number), field->number());
        }
    });
}

/// Longer: FUZZ=100 ./test Damaged
static int FuzzRounds() {
    // Without FUZZ there is one round with the fixed seed. With it the seed is random, and the
    // data printed on a failure is what remains to repeat it. A value that is no number gives 0
    // rounds.
    const char* times = std::getenv("FUZZ");
    if (times) random.seed(std::random_device()());
    return times ? std::atoi(times) : 1;
}

static void Damage(std::string& data) {
    // One to three changes. Data that has become empty ends the loop, since Dice(0) would divide
    // by zero.
    for (int count = 1 + Dice(3); count-- > 0 && !data.empty();) {
        std::size_t at = Dice(int(data.size()));
        switch (Dice(4)) {
            case 0: data.erase(at, 1 + Dice(4)); break;
            // The piece is copied by substr before it goes in, so the data can be inserted into
            // itself. A piece of 0 bytes changes nothing, so the result may still be whole.
            case 1: data.insert(at, data.substr(Dice(int(data.size())), Dice(20))); break;
            case 2: data.resize(at); break;
            default: data[at] = char(random());
        }
    }
}

TEST_F(Schema, DamagedSavesAreRefusedOrReadAsProtobufDoes) {
    // Protobuf logs what it refuses, and here that is expected many times.
    pb::LogSilencer quiet;
    for (int round = FuzzRounds(); round-- > 0;)
        ForEachType([](const MessageDescriptor& type, const pb::Message& prototype) {
            const std::string whole = Some(prototype, true)->SerializeAsString();
            for (int i = 0; i < 8; ++i) {
                std::string data = whole;
                Damage(data);
                std::unique_ptr<pb::Message> theirs(prototype.New());
                const bool theyRead = theirs->ParseFromString(data);
                AnyRecord ours(type.create());
                try {
                    ours.Get()->MergeFrom(data);
                } catch (const BadMessage& problem) {
                    // Protobuf also skips numbers and wire types that no proto3 schema may have.
                    const bool onlyOurs =
                        std::strstr(problem.what(), "invalid tag") || std::strstr(problem.what(), "unknown pbf field type");
                    // Ours may refuse what protobuf reads only in the two cases above. They are
                    // told apart by the words of what(), so rewording those messages changes what
                    // passes here.
                    EXPECT_TRUE(!theyRead || onlyOurs) << problem.what() << testing::PrintToString(data);
                    continue;
                }
                SettleMaps(*theirs);
                // Ours may also read what protobuf refused. Then there is nothing to compare with,
                // and only the next check counts: what ours writes must be readable.
                if (theyRead) ExpectSame(*theirs, *ours.Get());
                EXPECT_TRUE(theirs->ParseFromString(ours.Get()->ToBinary())) << testing::PrintToString(data);
            }
        });
}

TEST_F(Schema, DamagedJsonIsRefusedOrReadAsItIsWritten) {
    for (int round = FuzzRounds(); round-- > 0;)
        ForEachType([](const MessageDescriptor& type, const pb::Message& prototype) {
            const std::string whole = Read(type, Some(prototype, false)->SerializeAsString()).Get()->ToJson();
            for (int i = 0; i < 8; ++i) {
                std::string text = whole;
                Damage(text);
                AnyRecord ours(type.create()), again(type.create());
                try {
                    ours.Get()->MergeFromJson(text);
                } catch (const std::runtime_error&) { continue; }
                const std::string written = ours.Get()->ToJson();
                // Outside the try, because text that ours has written must not be refused. The
                // first reading may drop or change what the damage left; the second must change
                // nothing.
                again.Get()->MergeFromJson(written);
                EXPECT_EQ(again.Get()->ToJson(), written) << text;
            }
        });
}

}
