#pragma once
#include "engine/record/JsonReader.h"
#include "engine/tree/BehaviorTree.h"
#include <set>

namespace velmora {

class Arguments;
class TreeFormula;

/// Makes the tasks and variables of one file. It reads on after a mistake, to tell all of them at once.
///
/// A task is "Idle", or a record whose first key is the task's class and has its first field: {"Wait": 3}. Others follow by name.
class TreeReader : public JsonReader, INamedFiles {
public:
    TreeReader(Json file, TreeProgram& program, BehaviorTree* tree) : JsonReader(file), program(program), tree(tree) {}
    void Read();
    std::vector<std::string> mistakes;

    TreeTask* ReadTask();
    void ReadArguments(Arguments& arguments);
    void ReadFormula(TreeFormula& formula);
    bool HasNamed();
    TreeVariable* FindNamed(const VariableKind* kind);

private:
    /// The task that is being read.
    struct Reading {
        std::size_t depth;
        Json first;
        std::set<std::string_view> known;
        bool hasFirst = false;
    };

    void ReadVariable(std::string_view declared);
    TreeVariable* FindVariable(std::string_view name, const VariableKind* kind);
    TreeTask* MakeTask(std::string_view name);
    void RefuseUnknownFields(const Reading& reading);
    void Mistake(std::string_view wanted);

    bool Enter(std::string_view name) override;
    std::size_t BeginList(std::size_t present) override;
    void Scalar(bool& value) override { Try(value); }
    void Scalar(std::int64_t& value, Range range) override { Try(value, range); }
    void Scalar(double& value) override { Try(value); }
    void Scalar(float& value) override { Try(value); }
    void Scalar(std::string& value) override;
    void Scalar(int& value, const EnumNames& names) override { Try(value, names); }
    void Part(void* ref, const PartKind& kind) override;
    void PartList(void* list, const PartKind& kind) override { Part(list, kind); }
    void OnNamedFile(std::string_view folder, const std::string& name) override;
    template <class... A> void Try(A&... a) {
        try {
            JsonReader::Scalar(a...);
        } catch (const std::exception& error) { mistakes.push_back(error.what()); }
    }

    TreeProgram& program;
    BehaviorTree* tree;
    Reading* task = nullptr;
    std::vector<std::unique_ptr<TreeVariable>> unknown;
};

}
