/*
 * Runs small state machines written in YAML and checks which actions are entered, updated and
 * left, and in which order. Make builds a machine on an inactive object, so a test decides when it
 * begins. Step notes its calls in the shared s_calls, which TakeCalls hands over and empties. The
 * tests then send events, change variables or transitions, and compare the notes or the active
 * state.
 */
#include "engine/content/Yaml.h"
#include "engine/fsm/ScriptrailFsm.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

namespace {
std::string s_calls;
std::string TakeCalls() { return std::exchange(s_calls, {}); }

// Notes what happens to it and does what it is told.
struct Step : ScriptAction {
    ScriptString text;
    std::string sends;  // on entry
    // With false the action stays active and gets its updates, which holds the machine in that
    // state.
    bool finishes = true;
    std::vector<ScriptInt> numbers;
    // Not among the fields named to CLASS, so it can't be set from YAML.
    int visits = 0;

    void Note(const char* call) { s_calls += text.Value() + call + " "; }
    void OnEnter() override {
        Note("+");
        ++visits;
        // Finishing comes before sending, so an action may be finished already when its event
        // leads out of the state.
        if (finishes) Finish();
        SendEvent(sends);
    }
    void OnUpdate() override { Note("u"); }
    void OnLateUpdate() override { Note("l"); }
    void OnExit() override { Note("-"); }
    // The text returned here is reported together with the object, machine, state and action, as
    // the last test expects.
    std::string ErrorCheck() override { return text.Value() == "wrong" ? "the text is wrong" : ""; }
};
CLASS(Step, ScriptAction, text, sends, finishes, numbers);

ScriptrailFsm* Make(const char* yaml) {
    GameObject* object = GameObject::Create("Keeper");
    // Inactive before the component is added, so that the machine can't begin before its fields
    // have been read.
    object->SetActive(false);
    auto* fsm = object->AddComponent<ScriptrailFsm>();
    FieldReader reader("test");
    fsm->GetClass().ReadFields(fsm, ParseYaml(yaml, "test"), reader);
    TakeCalls();
    return fsm;
}

// Idle waits, since its action doesn't finish. Talk finishes on entry and returns to Idle, with c
// switched off and b taken from a variable. In Jump the first action sends the event that leads
// away before e has its turn. End stays, because f doesn't finish although g does.
constexpr const char* kTalker = R"(
variables:
  - {type: StringVariable, name: word, value: b}
  - {type: IntVariable, name: count, value: 3}
globalTransitions: [{event: stop, state: End}]
states:
  - name: Idle
    transitions: [{event: talk, state: Talk}, {event: skip, state: Jump}]
    actions: [{type: Step, text: a, finishes: false}]
  - name: Talk
    transitions: [{event: FINISHED, state: Idle}, {event: stop, state: Idle}]
    actions: [{type: Step, text: {variable: word}, numbers: [1, {variable: count}]}, {type: Step, text: c, enabled: false}]
  - name: Jump
    transitions: [{event: on, state: End}, {event: talk, state: Talk}]
    actions: [{type: Step, text: d, sends: on}, {type: Step, text: e}]
  - {name: End, actions: [{type: Step, text: f, finishes: false}, {type: Step, text: g}]}
)";
}  // namespace

TEST(ScriptrailFsmTest, EventsLeadFromStateToState) {
    ScriptrailFsm* fsm = Make(kTalker);
    fsm->gameObject()->SetActive(true);
    EXPECT_EQ(TakeCalls(), "");
    RunFrames();
    EXPECT_EQ(TakeCalls(), "a+ au al ");

    // SendEvent tells whether a transition was taken, and Idle has none for this event.
    EXPECT_FALSE(fsm->SendEvent("FINISHED"));
    EXPECT_TRUE(fsm->SendEvent("talk"));  // and back at once, since all is finished there
    EXPECT_EQ(TakeCalls(), "a- b+ b- a+ ");
    EXPECT_EQ(fsm->PreviousActiveState()->name, "Talk");

    // The event that leads on ends the entry: nothing behind it begins.
    EXPECT_TRUE(fsm->SendEvent("skip"));
    EXPECT_EQ(TakeCalls(), "a- d+ d- f+ g+ ");
    RunFrames();
    // g finished on entry and gets no updates, while f goes on.
    EXPECT_EQ(TakeCalls(), "fu fl ");

    fsm->SetEnabled(false);
    EXPECT_FALSE(fsm->SendEvent("stop"));
    // Disabling leaves the state, and the finished g is told so too. While disabled the machine
    // takes no events, and enabled again it begins anew in its first state.
    EXPECT_EQ(TakeCalls(), "f- g- ");
    fsm->SetEnabled(true);
    EXPECT_EQ(fsm->ActiveState()->name, "Idle");
    EXPECT_TRUE(fsm->SendEvent("stop"));
    EXPECT_EQ(fsm->ActiveState()->name, "End");
}

TEST(ScriptrailFsmTest, ParametersFollowTheirVariables) {
    ScriptrailFsm* original = Make(kTalker);
    // The copy is inactive like its original and has variables of its own, as the unchanged "b"
    // below shows.
    GameObject* copy = GameObject::Instantiate(original->gameObject());
    auto* fsm = copy->GetComponent<ScriptrailFsm>();
    copy->SetActive(true);
    RunFrames();
    *fsm->FindVariable<std::string>("word") = "x";
    *fsm->FindVariable<int>("count") = 8;
    // A variable is found only under its own type, and word is a string.
    EXPECT_EQ(fsm->FindVariable<int>("word"), nullptr);
    EXPECT_EQ(*original->FindVariable<std::string>("word"), "b");
    TakeCalls();
    fsm->SendEvent("talk");
    EXPECT_EQ(TakeCalls(), "a- x+ x- a+ ");

    auto* step = fsm->FindState("Talk")->FindAction<Step>();
    EXPECT_EQ(step->visits, 1);
    // The first number is the plain 1, the second follows count, which is now 8.
    EXPECT_EQ(step->numbers[0] + step->numbers[1], 9);
    // Assigning to a bound parameter writes to the variable and leaves the binding in place.
    step->text = "y";
    EXPECT_EQ(*fsm->FindVariable<std::string>("word"), "y");
    EXPECT_TRUE(step->text.IsBound());
    EXPECT_FALSE(fsm->FindAction<Step>()->text.IsBound());
}

TEST(ScriptrailFsmTest, MachinesMayBeChangedWhileTheyRun) {
    ScriptrailFsm* fsm = Make(kTalker);
    fsm->gameObject()->SetActive(true);
    EXPECT_TRUE(fsm->SendEvent("skip"));  // begins by itself for an early event
    EXPECT_EQ(fsm->ActiveState()->name, "End");
    fsm->globalTransitions.push_back({"back", "Idle"});
    // The active state is End, which has no transitions. "talk" is known from other states, so
    // HasEvent looks at the whole machine.
    EXPECT_TRUE(fsm->HasEvent("back") && fsm->HasEvent("talk"));
    EXPECT_TRUE(fsm->SendEvent("back"));
    // Blanked in place while the machine runs, after which "talk" finds no way out of Idle.
    for (ScriptTransition& transition : fsm->FindState("Idle")->transitions) transition = {};
    EXPECT_FALSE(fsm->SendEvent("talk"));
    fsm->AddVariable("currentMode", std::string("modeBegin"));
    EXPECT_EQ(*fsm->FindVariable<std::string>("currentMode"), "modeBegin");
}

TEST(ScriptrailFsmTest, FaultyMachinesAreReported) {
    ScriptrailFsm* fsm = Make(R"(
fsmName: Round
states:
  - {name: A, transitions: [{event: FINISHED, state: B}], actions: [{type: Step, text: wrong}]}
  - {name: B, transitions: [{event: FINISHED, state: A}], actions: [{type: Step, text: {variable: nothing}}]}
)");
    // The expected errors are announced before the machine is started. A and B finish on entry and
    // lead to each other, so without a limit the event below would not return.
    ExpectError("no variable 'nothing'");
    ExpectError("Keeper Round, state A, Step: the text is wrong");
    ExpectError("goes round in circles");
    fsm->gameObject()->SetActive(true);
    fsm->SendEvent("any");
    fsm->gameObject()->SetActive(false);
}
