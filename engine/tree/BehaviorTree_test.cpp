/*
 * Exercises trees from file to end: the fixture writes a small tree file, hangs it on the node Ann
 * and drives frames by hand, while test tasks and components append words to one shared string.
 * Tests compare that string with the expected order of events, which shows calls that come too
 * early, twice or not at all. Take empties the string, so what a test doesn't want to see, such as
 * loading, has to be taken before the part it checks. The last test reads the game's own tree
 * files instead.
 */
#include "engine/tree/BehaviorTree.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Templates.h"
#include "engine/value/GlobalVariables.h"
#include "engine/value/Operations.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

std::string told;   // what has happened since the last Take
std::string Take() { return std::exchange(told, ""); }

/// Takes some frames: "a" at its start, "a." at its end, "a!" when it was stopped.
struct Step : TreeTask {
    // The first field listed takes the value beside the task's name, so {"Step": "a"} sets word to
    // "a".
    void Describe(Fields& f) override { f(FIELDS(word, frames, fails)); }
    void OnLoad() override { told += "load "; }
    void OnStart() override { told += word + " ", left = frames; }
    TaskStatus OnUpdate() override {
        // With frames at 3, left goes 2, 1, 0, so the third update ends the task.
        if (--left > 0) return TaskStatus::Running;
        return fails ? TaskStatus::Failure : TaskStatus::Success;
    }
    // A finished task has its result as status by now; one that still says Running was stopped
    // from outside.
    void OnEnd() override { told += word + (Status() == TaskStatus::Running ? "! " : ". "); }
    void OnTreeEnd() override { told += "over "; }
    std::string word;
    int frames = 1, left = 0;
    bool fails = false;
};

struct Bell {
    int strokes;
};

struct Await : TreeTask {
    void Describe(Fields& f) override { f(FIELDS(event, seat)); }
    // isHere is cleared first, so an event from an earlier run doesn't count for this one. Hearing
    // begins here, so what was sent before the task started is lost.
    void OnStart() override { isHere = false, Hear<&Await::OnEvent>(event), Listen<&Await::OnBell>(); }
    void OnBell(const Bell& bell) { told += "bell" + std::to_string(bell.strokes) + " "; }
    // Writing *seat sets the tree's variable that the file binds to it, at once and not at the
    // next update.
    void OnEvent(const Ref<Node>& node, int number) { isHere = true, *seat = node, told += std::to_string(number) + " "; }
    TaskStatus OnUpdate() override { return isHere ? TaskStatus::Success : TaskStatus::Running; }
    std::string event;
    Var<Ref<Node>> seat;
    bool isHere = false;
};

struct Person : Component {
    bool IsTired(int limit) const { return steps >= limit; }
    int Walk(const std::string& where, Person& with) {
        told += where + " with " + with.node->name + " ";
        return ++steps;
    }
    // Reaches the tree through its OnDisable, which stops it in the middle of its own step.
    void Leave() { SetActive(false); }
    int steps = 0;
};

// The comma expression registers tasks and operations while statics are set up, before a test
// reads a file that names them.
const bool behaviorTreeTestAreKnown =
    (TreeTasks::Add<Step, Await>(), Operations::Add<&Person::IsTired, &Person::Walk, &Person::Leave>(), true);

struct BehaviorTreeTest : testing::Test {
    // told outlives a test, so what the last one left, its teardown included, is dropped.
    BehaviorTreeTest() { Take(); }
    // Runs before the members go, so the person is destroyed while container and scenes still
    // stand.
    ~BehaviorTreeTest() override { Object::Destroy(&person); }
    /// Files are read once, so each has a name of its own.
    BehaviorFile File(const std::string& root, const std::string& variables = "{}") {
        std::string name = "Tree" + std::to_string(++files);
        WriteWhole(assets / ("trees/" + name + ".json"), R"({"variables": )" + variables + R"(, "root": )" + root + "}");
        return name;
    }
    BehaviorTree& AddTree(const std::string& name, const BehaviorFile& file) {
        BehaviorTree& tree = person.Add<BehaviorTree>();
        tree.name = name;
        tree.SetExternalBehavior(file);
        return tree;
    }
    static void Frames(int count = 1, double seconds = 0.1) {
        while (count-- > 0) Loop::Frame(seconds);
    }

    int files = 0;
    TemporaryAssets assets;
    Container container;
    Scenes scenes;
    Node& person = scenes.Kept().AddChild("Ann");
};

}

// A case is a tree, what its steps tell and its result. With a taking two frames and b one, the
// Parallel text "a b b. a. " means that both start in the first frame and a ends in the second. A
// failing b stops a, hence "a!".
TEST_F(BehaviorTreeTest, TheReadyTasksOrderWhatIsBelowThem) {
    struct {
        const char *root, *told;
        TaskStatus result;
    } cases[] = {
        {R"({"Sequence": [{"Step": "a", "frames": 2}, {"Step": "b"}]})", "a a. b b. ", TaskStatus::Success},
        {R"({"Sequence": [{"Step": "a", "fails": true}, {"Step": "b"}]})", "a a. ", TaskStatus::Failure},
        {R"({"Sequence": [{"Step": "a", "disabled": true}, {"Step": "b"}]})", "b b. ", TaskStatus::Success},
        {R"({"Selector": [{"Step": "a", "fails": true}, {"Step": "b"}, {"Step": "c"}]})", "a a. b b. ", TaskStatus::Success},
        {R"({"Parallel": [{"Step": "a", "frames": 2}, {"Step": "b"}]})", "a b b. a. ", TaskStatus::Success},
        {R"({"Parallel": [{"Step": "a", "frames": 3}, {"Step": "b", "fails": true}]})", "a b b. a! ", TaskStatus::Failure},
        {R"({"ParallelSelector": [{"Step": "a", "fails": true}, {"Step": "b", "frames": 2}, "Idle"]})", "a a. b b. ", TaskStatus::Success},
        {R"({"Race": ["Idle", {"Sequence": [{"Step": "a", "fails": true}]}]})", "a a. ", TaskStatus::Failure},
        {R"({"Repeater": {"Step": "a"}, "count": 2})", "a a. a a. ", TaskStatus::Success},
        {R"({"Repeater": {"Step": "a", "fails": true}, "until": "Failure"})", "a a. ", TaskStatus::Success},
        {R"({"Inverter": {"Step": "a"}})", "a a. ", TaskStatus::Failure},
        {R"({"ReturnSuccess": {"Step": "a", "fails": true}})", "a a. ", TaskStatus::Success},
        {R"({"RandomSelector": [{"Step": "a"}, {"Step": "a"}]})", "a a. ", TaskStatus::Success},
        {R"({"Sequence": [{"Set": "$n", "to": "$n * 2 + 1"}, {"If": "$n == 7 && !$off"}, {"Set": "$s", "to": "b"}, {"Chance": 1}]})", "",
         TaskStatus::Success},
        {R"({"If": "$n > 3"})", "", TaskStatus::Failure},
    };
    for (auto& [root, expected, result] : cases) {
        BehaviorTree& tree = AddTree("Logic", File(root, R"({"int n": 3, "bool off": false, "text s": "a"})"));
        // Builds the program now, so "load" is told and taken before the start.
        tree.Tasks();
        Take();
        tree.Start();
        EXPECT_EQ(told, "") << root;   // not in the call that starts it
        Frames(5);
        std::string all = Take();
        // Cut at the first "over", as each loaded Step tells its own. A tree without a Step has
        // none, and then the whole text is compared.
        EXPECT_EQ(all.substr(0, all.find("over")), expected) << root;
        EXPECT_EQ(tree.Status(), result) << root;
    }
}

TEST_F(BehaviorTreeTest, ATaskLivesFromStartToEndHoweverItEnds) {
    BehaviorTree& tree = AddTree("Logic", File(R"({"Repeater": {"Step": "a", "frames": 3}})"));
    int ends = 0;
    struct Hears : Object {
        Hears(BehaviorTree& tree, int& ends) : ends(ends) { Listen<&Hears::OnEnd>(tree.OnTreeEnded); }
        void OnEnd() { ++ends; }
        int& ends;
    } hears(tree, ends);

    tree.Start();
    // Does nothing on a started tree; a second entry in the list would step it twice per frame.
    tree.Start();
    Frames(4);
    EXPECT_EQ(Take(), "load a a. a ");
    tree.SetPaused(true);
    Frames(4);
    EXPECT_EQ(Take(), "");
    person.SetActive(false);
    EXPECT_EQ(Take(), "a! over ");
    EXPECT_EQ(ends, 1);
    tree.Start();   // an inactive one does not
    Frames();
    person.SetActive(true);
    Frames();
    EXPECT_EQ(Take(), "");
    tree.Start();
    Frames();
    EXPECT_EQ(Take(), "a ");

    // A task may end its own tree, also by giving it another file.
    person.Add<Person>();
    // Giving a new file to the running tree is the second of three ends: the first came with
    // SetActive(false), the third comes when Person.Leave turns the node off.
    tree.SetExternalBehavior(File(R"({"Sequence": [{"Step": "b"}, "Person.Leave", {"Step": "c"}]})"));
    person.SetActive(true);
    tree.Start();
    Take();
    Frames(3);
    // Two Step tasks were loaded, so "over" comes twice although c never started.
    EXPECT_EQ(Take(), "b b. over over ");
    EXPECT_EQ(ends, 3);
    EXPECT_FALSE(tree.IsStarted());
}

TEST_F(BehaviorTreeTest, VariablesAreThereAtOnceAndMayBelongToSeveralTrees) {
    person.SetActive(false);
    BehaviorTree& logic = AddTree("Logic", File(R"("Idle")", R"({"int orders": 1, "float wait": 2, "object suite": null})"));
    BehaviorTree& routine = AddTree("Routine", File(R"("Idle")", R"({"int orders": 5, "text orderState": "x"})"));
    EXPECT_EQ(BehaviorTree::Find(person, "Routine"), Ref(&routine));
    EXPECT_EQ(logic.Value<Ref<Node>>("self"), Ref(&person));

    logic.Set("orders", 3);
    logic.Set("wait", 4);   // a whole number is one with decimals too
    logic.Set("deck", "MainDeck");
    EXPECT_TRUE(logic.SetIfPresent("suite", person.Add<Person>()));
    EXPECT_FALSE(logic.SetIfPresent("hasLuggage", true));
    EXPECT_EQ(logic.Value<float>("wait"), 4);
    EXPECT_EQ(logic.Value<Ref<Node>>("suite"), Ref(&person));
    EXPECT_THROW(logic.Value<int>("hasLuggage"), std::runtime_error);
    EXPECT_THROW(logic.Value<int>("wait"), std::runtime_error);
    EXPECT_THROW(logic.Set("orders", "many"), std::runtime_error);

    // Replaces routine's orders of 5 with logic's variable, which holds 3; the 7 written through
    // routine then shows in logic. orderState stays, as logic has none.
    routine.InstallAllOf(logic);
    routine.Value<int>("orders") = 7;
    EXPECT_EQ(logic.Value<int>("orders"), 7);
    EXPECT_EQ(routine.Value<std::string>("deck"), "MainDeck");
    EXPECT_EQ(routine.Value<std::string>("orderState"), "x");
    LogRecorder log;
    // An int can't stand in for a text: one error is logged and the old variable stays.
    routine.Install("orderState", logic.Share("orders"));
    EXPECT_EQ(log.errors, 1);

    GlobalVariables::Set("LevelDirector", person);
    // The new file brings new variables, so logic loses orders while routine still holds the once
    // shared one. LevelDirector has the person set above, not the null in the file.
    logic.SetExternalBehavior(File(R"("Idle")", R"({"global object LevelDirector": null, "texts list": ["a"]})"));
    EXPECT_EQ(logic.Value<Ref<Node>>("LevelDirector"), Ref(&person));
    EXPECT_FALSE(logic.Has("orders"));
    EXPECT_EQ(routine.Value<int>("orders"), 7);

    struct {
        const char *name, *text;
        bool isRead;
    } texts[] = {{"orders", "12", true}, {"orders", "6 h", false}, {"orderState", "[b", true}, {"list", "[a, b]", true}};
    routine.Install("list", logic.Share("list"));
    // "6 h" is no whole number: the read answers false and leaves orders at 0, not at the 12 read
    // before. For a text variable "[b" is plain text, so its open bracket is no mistake.
    for (auto& [name, text, isRead] : texts) EXPECT_EQ(routine.Share(name)->ReadText(text), isRead) << text;
    EXPECT_EQ(routine.Value<int>("orders"), 0);
    EXPECT_EQ(logic.Value<std::vector<std::string>>("list"), (std::vector<std::string>{"a", "b"}));
}

TEST_F(BehaviorTreeTest, ATemplateGivesANodeSeveral) {
    WriteWhole(assets / "widgets/guest.json", R"({"components": {"BehaviorTree": [{"name": "Logic", "externalBehavior": ")" +
                                                  File(R"({"Step": "a"})").Name() +
                                                  R"(", "startWhenEnabled": true}, {"name": "Routine"}]}})");
    Node& copy = Templates::Copy(Templates::Make("widgets/guest", person), person);
    Take();
    // Enabling the copy makes its tree load and start. What was told while the template was made
    // went with Take, so one "load" remains.
    copy.SetActive(true);
    Frames();
    EXPECT_EQ(Take(), "load a a. over a a. over ");   // the copy's, and what it was made from
    EXPECT_TRUE(BehaviorTree::Find(copy, "Routine"));
}

TEST_F(BehaviorTreeTest, EventsReachWhoWaitsForThem) {
    BehaviorTree& tree = AddTree(
        "Logic", File(R"({"Sequence": [{"Await": "suite-ready", "seat": "$suite"}, {"Step": "in"}]})", R"({"object suite": null})"));
    // Lost, as the tree isn't started; number 2 is lost too, as Await begins only with the first
    // frame.
    tree.Send("suite-ready", person, 1);
    tree.Start();
    tree.Send("suite-ready", person, 2);
    Frames();
    tree.Send("suite-ready", person);   // too little comes with it
    tree.Send("other", person, 3);
    Frames();
    // Comes over a bus and not through the tree, yet is heard only while the task is active:
    // Bell{4} below comes after its end and isn't told.
    busOf<Bell>(Bell{3});
    EXPECT_EQ(Take(), "load bell3 ");
    tree.Send("suite-ready", Ref<Node>(&person), 4);
    EXPECT_EQ(tree.Value<Ref<Node>>("suite"), Ref(&person));
    Frames();
    busOf<Bell>(Bell{4});
    tree.Send("suite-ready", person, 5);
    EXPECT_EQ(Take(), "4 in in. over ");
}

TEST_F(BehaviorTreeTest, TreesCallWhatComponentsOffer) {
    person.Add<Person>();
    Node& friendly = scenes.Kept().AddChild("Bob");
    friendly.Add<Person>();
    // Each round Walk raises steps and its answer goes to $steps. At 3 IsTired says yes, Inverter
    // turns that into a failure, and the Repeater ends, so three walks are told although five
    // frames pass.
    BehaviorTree& tree = AddTree("Logic", File(R"({"Repeater": {"Sequence": [
            {"Person.Walk": ["home", "$friend"], "on": "$self", "result": "$steps"},
            {"Inverter": {"Person.IsTired?": 3}}
        ]}, "until": "Failure"})",
                                               R"({"object friend": null, "int steps": 0})"));
    tree.Set("friend", friendly);
    tree.Start();
    Frames(5);
    EXPECT_EQ(Take(), "home with Bob home with Bob home with Bob ");
    EXPECT_EQ(tree.Value<int>("steps"), 3);

    // Walk takes its Person by reference, so an empty $friend can't be passed: the call is logged
    // and the tree ends.
    tree.Set("friend", Ref<Node>());
    tree.Start();
    LogRecorder log;
    Frames();
    EXPECT_NE(log.text.find("Node is missing"), std::string::npos) << log.text;
    EXPECT_FALSE(tree.IsStarted());
    Object::Destroy(&friendly);
}

TEST_F(BehaviorTreeTest, TellsAllMistakesOfAFileWithTheirPlaces) {
    LogRecorder log;
    // Entries are wrong in different ways, Sequence/1 in two, because the reader goes on after a
    // mistake and reports them together.
    BehaviorTree& tree = AddTree("Logic", File(R"({"Sequence": [
            {"Stepp": "a"}, {"Step": "a", "frame": 2, "fails": "yes"}, {"Step": "$x"}, {"Await": "e", "seat": "$suit"},
            {"Wait": "$orders"}, {"Person.Walk": ["home"]}, {"Person.Walk?": ["home", "$suite"]}, {"Repeater": null}, {"If": "$orders >"},
            {"Idle": 3}, 4
        ]})",
                                               R"({"int orders": "many", "colour wall": 1, "object suite": null})"));
    tree.Start();
    for (const char* mistake :
         {"/variables/int orders must be a whole number in range, not \"many\"", "/variables/colour wall must be named like",
          "/root/Sequence/0 must be a task, and none is called Stepp; did you mean Step?",
          "/root/Sequence/1/frame: Step has no such field; did you mean frames?", "/root/Sequence/1/fails must be true or false",
          "/root/Sequence/2/Step must be a fixed text",
          "/root/Sequence/3/seat must be a variable that stands in \"variables\"; did you mean suite?",
          "/root/Sequence/4/Wait must be a float, and the variable is of the kind int",
          "/root/Sequence/5/Person.Walk must be a list of 2 values",
          "/root/Sequence/6/Person.Walk?: Person.Walk answers neither yes nor no", "/root/Sequence/7/Repeater: it needs a task",
          "/root/Sequence/8/If: the formula $orders > is wrong", "/root/Sequence/9: Idle takes nothing",
          "/root/Sequence/10 must be a task, not 4"})
        EXPECT_NE(log.text.find(mistake), std::string::npos) << mistake << "\n" << log.text;
    // The broken file has left a program without tasks, so the first step answers Failure and ends
    // the tree.
    Frames();
    EXPECT_EQ(tree.Status(), TaskStatus::Failure);   // whoever waits for its end is told
}

TEST(Trees, ThatComeWithTheGameAreSound) {
    Node someone;
    BehaviorTree& tree = someone.Add<BehaviorTree>();
    for (const std::string& file : FilesIn(Folders::Assets() + "/trees")) {
        BehaviorFile behavior(file.substr(0, file.rfind('.')));
        EXPECT_TRUE(behavior) << file;
        // Built directly, because a tree that loads its own file catches the throw and only logs
        // it. This tree was given no file, so the test's message has to name it.
        if (behavior) EXPECT_NO_THROW(TreeProgram(*behavior, tree)) << file;
    }
}
