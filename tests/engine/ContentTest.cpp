/*
 * Builds small packs from file names and texts written in the tests, loads them and checks the
 * objects, references and error messages that result. The classes below give the YAML something to
 * fill: numbers, text, lists, references and records. Where a fault is wanted, ExpectError is
 * called before the load that raises it. The last test leaves the made-up packs and loads the
 * game's real content.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/ContentIds.h"
#include "engine/content/Resources.h"
#include "engine/content/TextAsset.h"
#include "engine/content/ValueBytes.h"
#include "engine/core/Asset.h"
#include "engine/gfx/Layers.h"
#include "engine/scene/Scene.h"

namespace {
// A record that a field can hold inline, or begin as a copy of an asset and then change.
struct Dose : Object {
    int amount = 1;
    std::vector<int> steps;
};
CLASS(Dose, Object, amount, steps);

// Has one field of each kind the templates must fill. The defaults differ from the values in the
// tests, so a field that was not read shows.
struct Part : Component {
    int size = 1;
    std::string label = "none";
    std::vector<int> numbers;
    Ref<Part> other;
    std::vector<Ref<GameObject>> objects;
    Ref<Dose> dose;
};
CLASS(Part, Component, size, label, numbers, other, objects, dose);

// Adds no fields, so what content sets on it goes through Part. It also counts as a Part wherever
// one is looked up or referred to.
struct SpecialPart : Part {};
CLASS(SpecialPart, Part);

struct PartList : Asset {
    std::string title;
    Ref<PartList> next;
    std::vector<Ref<Part>> parts;
    std::string nextTitle;

    // Copies the title out of the other list, which gives the right answer only if that list's
    // fields were read before this call.
    void WhenLoaded() override { nextTitle = next ? next->title : "none"; }
};
// nextTitle is not listed, as it is worked out in WhenLoaded and not read from content.
CLASS(PartList, Asset, title, next, parts);
}  // namespace

TEST(ContentTest, TemplatesHoldHierarchiesAndReferences) {
    // Paths start at the object that holds the component: "." is the object itself, "./Hand" a
    // child and ".." the parent. A Part field takes the component found there, a GameObject field
    // the object.
    GameObject* made = LoadTemplate(R"(
name: Kin
layer: FG_Critical
position: [1, 2]
rotation: 90
components:
  - Part: {size: 3, other: ./Hand, objects: [., ./Hand/Gun]}
children:
  - name: Hand
    active: false
    components:
      - SpecialPart: {label: hand, other: "..", enabled: false}
    children:
      - name: Gun
)");
    auto* part = made->GetComponent<Part>();
    Transform* hand = made->transform()->Find("Hand");
    EXPECT_EQ(made->Name(), "Kin");
    EXPECT_EQ(made->Layer(), Layers::FG_Critical);
    EXPECT_TRUE(made->IsTemplate());
    // A template stays inactive although its text does not say so; the copy made below is active.
    EXPECT_FALSE(made->IsActive());
    EXPECT_EQ(made->transform()->LocalPosition(), Vector3(1, 2));
    EXPECT_NEAR(made->transform()->LocalEulerAngles().z, 90, 0.001);
    EXPECT_EQ(part->size, 3);
    EXPECT_EQ(part->other, hand->GetComponent<SpecialPart>());
    EXPECT_FALSE(part->other->IsEnabled());
    EXPECT_EQ(part->other->other, part);
    EXPECT_EQ(part->objects, (std::vector<Ref<GameObject>>{made, hand->Child(0)->gameObject()}));

    GameObject* copy = GameObject::Instantiate(made);
    EXPECT_TRUE(copy->IsActive());
    // Hand was switched off by its own entry, and that goes along into the copy.
    EXPECT_FALSE(copy->transform()->Find("Hand")->gameObject()->IsActive());
    // The reference to "." must point into the copy. If it still led to the template, changes made
    // through it would reach the wrong object.
    EXPECT_EQ(copy->GetComponent<Part>()->objects[0], copy);
}

TEST(ContentTest, TemplatesChangeWhatTheyCopy) {
    // Pistol is made from Base and names only what differs. Components are matched by class and
    // order, children by name, and what finds no match is added.
    Pack* pack = Pack::Make("guns", {{"Base.template.yaml", R"(
layer: 5
components:
  - Part: {size: 2, label: base, other: ./Barrel}
  - SpecialPart
children:
  - name: Barrel
    components:
      - Part: {label: barrel, numbers: [1, 2]}
)"},
                                     {"Pistols/Pistol.template.yaml", R"(
from: Base
components:
  - Part: {label: pistol}
  - Part: {label: second}
children:
  - name: Barrel
    position: [1, 0]
    components: [Part: {size: 9}]
  - name: Trigger
  - from: Base
    name: Attachment
)"}});
    // The bare name is enough although the file lies in the folder Pistols.
    auto* pistol = pack->Load<GameObject>("Pistol");
    ASSERT_TRUE(pistol);
    EXPECT_EQ(pistol->Name(), "Pistol");
    EXPECT_EQ(pistol->Layer(), 5);
    std::vector<Part*> parts = pistol->GetComponents<Part>();
    // Base brings a Part and a SpecialPart. The first Part entry of Pistol changes the former; the
    // second finds no other plain Part, does not take the SpecialPart, and so becomes the third.
    ASSERT_EQ(parts.size(), 3u);
    EXPECT_EQ(parts[0]->label, "pistol");
    EXPECT_EQ(parts[0]->size, 2);
    EXPECT_EQ(parts[2]->label, "second");
    // Barrel is the changed one from Base, Trigger is new, and Attachment is a whole further Base
    // with a Barrel of its own.
    ASSERT_EQ(pistol->transform()->ChildCount(), 3);
    auto* barrel = pistol->transform()->Child(0)->GetComponent<Part>();
    // The path ./Barrel was written in Base but must lead to the barrel of Pistol.
    EXPECT_EQ(parts[0]->other, barrel);
    EXPECT_EQ(barrel->size, 9);
    // Only size was given for this barrel, so the list from Base remains.
    EXPECT_EQ(barrel->numbers, (std::vector{1, 2}));
    EXPECT_EQ(barrel->transform()->LocalPosition(), Vector3(1, 0));
    EXPECT_EQ(pistol->transform()->Child(2)->Find("Barrel")->GetComponent<Part>()->label, "barrel");
    // Changing the label in Pistol must not write through to Base.
    EXPECT_EQ(pack->Load<GameObject>("Base")->GetComponent<Part>()->label, "base");
}

TEST(ContentTest, RecordsMayBeginAsCopies) {
    Pack* pack = Pack::Make("doses", {{"Large.asset.yaml", "type: Dose\namount: 5\nsteps: [1, 2]"},
                                      {"A.template.yaml", "components: [Part: {dose: {from: Large, amount: 7}}]"},
                                      {"B.template.yaml", "components: [Part: {dose: {from: Large}}]"}});
    // A takes Large and replaces amount, B takes it as it is. B is loaded after A, so its 5 shows
    // that A's 7 stayed in A's own copy.
    const Ref<Dose> changed = pack->Load<Part>("A")->dose, copied = pack->Load<Part>("B")->dose;
    ASSERT_TRUE(changed && copied);
    EXPECT_EQ(changed->amount, 7);
    EXPECT_EQ(changed->steps, (std::vector{1, 2}));
    EXPECT_EQ(copied->amount, 5);
}

TEST(ContentTest, ThingsMayReferToEachOther) {
    // B is made from A while A refers to B, and the two lists name each other. Loading must
    // therefore hand out references to things that are not fully read yet.
    Pack* pack = Pack::Make("circle", {{"A.template.yaml", "components: [Part: {other: B}]"},
                                       {"B.template.yaml", "from: A\ncomponents: [Part: {other: A, size: 7}]"},
                                       {"First.asset.yaml", "type: PartList\ntitle: 1st\nnext: Second\nparts: [A, B]"},
                                       {"Second.asset.yaml", "type: PartList\ntitle: 2nd\nnext: circle:First"}});
    auto* a = pack->Load<Part>("A");
    EXPECT_EQ(a->other->size, 7);
    EXPECT_EQ(a->other->other, a);
    auto* first = pack->Load<PartList>("First");
    EXPECT_EQ(first->Name(), "First");
    EXPECT_EQ(first->parts[1], a->other);
    // Second writes "circle:First", with the pack's name before the colon, and gets the same
    // object as the bare name would.
    EXPECT_EQ(first->next->next, first);
    // Each was told after the other had been read.
    EXPECT_EQ(first->nextTitle, "2nd");
    EXPECT_EQ(first->next->nextTitle, "1st");
    // Opens the ring of First and Second before the test ends.
    first->next = nullptr;
}

TEST(ContentTest, FindsThingsByNameAndType) {
    // The bytes before "Grey" are the UTF-8 byte order mark, which must not show up in the text.
    // Dust exists as template and as text, so the type asked for decides between them.
    Pack* common = Pack::Make("orvik_resources_001", {{"Effects/Dust.template.yaml", "components: [SpecialPart]"},
                                                      {"Effects/Dust.txt", "\xef\xbb\xbfGrey"},
                                                      {"Twice.txt", "outer"},
                                                      {"Effects/Twice.txt", "inner"},
                                                      {"A/Double.txt", ""},
                                                      {"B/Double.txt", ""}});
    // Names Dust without folder or pack, though it lies in the other pack.
    Pack* pack = Pack::Make("folder/other", {{"User.template.yaml", "components: [Part: {objects: [Dust]}]"}});
    EXPECT_EQ(Pack::Open("folder/other"), pack);
    EXPECT_EQ(Pack::Open("nowhere"), nullptr);

    auto* dust = Resources::Load<GameObject>("Effects/Dust");
    EXPECT_EQ(dust->Name(), "Dust");
    EXPECT_EQ(common->Load<Part>("Effects/Dust"), dust->GetComponent<Part>());
    EXPECT_EQ(pack->Load<Part>("User")->objects[0], dust);
    EXPECT_EQ(Resources::Load<TextAsset>("Effects/Dust")->Text(), "Grey");
    // "Twice" is the full path of the outer file, and that wins over a file of the same name in a
    // folder.
    EXPECT_EQ(Resources::Load<TextAsset>("Twice")->Text(), "outer");
    EXPECT_EQ(Resources::Load<GameObject>("folder/other:User"), pack->Load<GameObject>("User"));
    // A folder, an unknown name and a pack that does not exist all give null.
    for (const char* missing : {"Effects/Smoke", "Effects", "", "nowhere:Dust"})
        EXPECT_EQ(Resources::Load<Object>(missing), nullptr) << missing;
    // The name exists, but nothing under it is a PartList.
    EXPECT_EQ(Resources::Load<PartList>("Effects/Dust"), nullptr);
    // Neither file has the full path "Double", so nothing decides between them as it did for
    // "Twice", and the load reports both.
    ExpectError("'Double' may be content/orvik_resources_001/A/Double.txt or content/orvik_resources_001/B/Double.txt");
    Resources::Load<TextAsset>("Double");
}

TEST(ContentTest, ClosedPacksTakeTheirContentAlong) {
    // Called once per round under the same name, which also shows that a closed pack can be made
    // again.
    auto make = [] { return Pack::Make("short", {{"A.template.yaml", ""}, {"T.txt", "text"}}); };
    for (bool withLoaded : {false, true}) {
        Ref<Pack> pack = make();
        Ref<GameObject> object = pack->Load<GameObject>("A");
        Ref<TextAsset> text = pack->Load<TextAsset>("T");
        pack->Close(withLoaded);
        EXPECT_FALSE(pack);
        EXPECT_EQ(Pack::Open("short"), nullptr);
        // A load through the closed pack finds nothing, even for a text that was loaded before.
        EXPECT_EQ(pack->Load<TextAsset>("T"), nullptr);
        // Close(false) leaves loaded things alive, Close(true) destroys them, which turns their
        // references false.
        EXPECT_EQ(static_cast<bool>(object), !withLoaded);
        EXPECT_EQ(static_cast<bool>(text), !withLoaded);
        // Holds in both rounds: a reference that has turned false can still be read through.
        EXPECT_EQ(text->Text(), "text");
    }
}

TEST(ContentTest, FaultsNameFileAndLine) {
    // The number in each fault counts lines of the text from 1, so what stands behind the first
    // line break is reported as ":2". A path that leads nowhere and a path to an object without
    // the wanted component are told apart.
    struct {
        const char* text;
        const char* fault;
    } cases[] = {
        {"components:\n  - Part: {size: big}", ":2: expected a whole number"},
        {"components:\n  - Part: {colour: 3}", ":2: Part has no field 'colour'"},
        {"components:\n  - Partt", ":2: there is no component 'Partt' that can be added"},
        {"components:\n  - Transform", ":2: there is no component 'Transform' that can be added"},
        {"components:\n  - Part: {other: ./Hand}", ":2: './Hand' leads to no object"},
        {"components:\n  - SpecialPart: {other: ../..}", ":2: '../..' leads to no object"},
        {"components:\n  - Part: {other: Phantasm}", ":2: there is no Part 'Phantasm'"},
        {"components:\n  - Part: {other: ./Hand}\nchildren: [name: Hand]", ":2: './Hand' has no Part"},
        {"children:\n  - layer: 3", ":2: the child has no name"},
        {"layer: Cellar", ":1: there is no layer 'Cellar'"},
        {"from: Phantasm", ":1: there is no template 'Phantasm'"},
        {"from: Bad", ":1: the template is made from itself"},
        {"colour: red", ":1: an object has no 'colour'"},
        {"[1, 2]", ":1: expected an object"},
    };
    for (auto [text, fault] : cases) {
        // The file name is the same in each round and is joined to the fault, giving for example
        // "content/faulty/Bad.template.yaml:1: expected an object".
        ExpectError(std::string("content/faulty/Bad.template.yaml") + fault);
        Pack::Make("faulty", {{"Bad.template.yaml", text}})->LoadAll();
    }
    ExpectError("content/faulty/Bad.asset.yaml:1: there is no class 'Part' of data assets");
    Pack::Make("faulty", {{"Bad.asset.yaml", "type: Part"}})->LoadAll();
    ExpectError("content/faulty/Bad.png");
    Pack::Make("faulty", {{"Bad.png", "no picture"}})->LoadAll();
    ExpectError("content/faulty/Bad.xyz: no class is made from such files");
    Pack::Make("faulty", {{"Bad.xyz", ""}})->LoadAll();
    // The two A files clash because both give a TextAsset. The template A between them is a
    // GameObject and may share the name.
    ExpectError("content/faulty/A.asset.yaml and content/faulty/A.txt are both a TextAsset");
    Pack::Make("faulty", {{"A.asset.yaml", "type: TextAsset"}, {"A.template.yaml", ""}, {"A.txt", ""}})->LoadAll();
}

TEST(ContentTest, ScenesSleepUntilTheyAreActivated) {
    Pack* pack = Pack::Make("levels", {{"Halls/Hall.scene.yaml", R"(
- name: Door
  components: [Part: {other: ../Window}]
- name: Window
  components: [Part]
  children: [{name: Glass, active: false}]
)"}});
    // The scene goes by its file's name, without the folder Halls.
    EXPECT_EQ(pack->SceneNames(), std::vector<std::string>{"Hall"});
    Ref<SceneLoad> load = Scenes::Load("Hall");
    // Must come before the first frame is run, or the scene could wake before it is held back.
    load->SetActivationAllowed(false);
    RunFrames(2);
    EXPECT_FALSE(FindObject("Window"));
    load->SetActivationAllowed(true);
    RunFrames();
    // Door and Window have no parent, so "../Window" also works between objects at the top of a
    // scene.
    EXPECT_EQ(FindObject("Door")->GetComponent<Part>()->other, FindObject("Window")->GetComponent<Part>());
    // Door, Window and Glass; the argument true brings in Glass, which is inactive.
    EXPECT_EQ(FindAll<Transform>(true).size(), 3u);
    EXPECT_FALSE(FindObject("Window")->transform()->Child(0)->gameObject()->IsActive());
}

TEST(ContentTest, ScenesThatNeverWakeLeaveNothing) {
    Pack::Make("levels", {{"Hall.scene.yaml", "- {name: Door, components: [Part]}"}});
    // Nothing allows the activation later, so the test ends with the load still pending.
    Scenes::Load("Hall")->SetActivationAllowed(false);
    RunFrames(2);
    EXPECT_TRUE(Scenes::IsLoading());
}

// A typing error in the game's content is found here.
TEST(ContentTest, EverythingLoads) {
    for (const std::string& name : Pack::AllNames()) {
        Pack::Open(name)->LoadAll();
        for (Texture* picture : Pack::Open(name)->LoadEach<Texture>())
            EXPECT_FALSE(picture->Pixels().empty()) << picture->Name();
    }
    // Without this an empty list would let the loop below pass without checking anything.
    EXPECT_FALSE(FindContentIds("scene").empty());
    // The pack's name is what stands before the colon: "levels:Hall" would give "levels".
    for (const ContentId& scene : FindContentIds("scene"))
        EXPECT_TRUE(Pack::Open(scene.path.substr(0, scene.path.find(':'))));
}
