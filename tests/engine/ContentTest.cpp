#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/Resources.h"
#include "engine/content/TemplateReader.h"
#include "engine/scene/Scene.h"

namespace {
struct Part : Component {
    int size = 1;
    std::string label = "none";
    bool enabledFlag = true;
    Ref<Part> other;
    std::vector<Ref<GameObject>> objects;
};
CLASS(Part, Component, size, label, other, objects);

struct SpecialPart : Part {};
CLASS(SpecialPart, Part);
}  // namespace

TEST(ContentTest, TemplatesHoldHierarchiesAndReferences) {
    GameObject* made = LoadTemplate(R"(
name: Kin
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
    EXPECT_TRUE(made->IsTemplate());
    EXPECT_EQ(made->transform()->LocalPosition(), Vector3(1, 2));
    EXPECT_NEAR(made->transform()->LocalEulerAngles().z, 90, 0.001);
    EXPECT_EQ(part->size, 3);
    EXPECT_EQ(part->other, hand->GetComponent<SpecialPart>());
    EXPECT_FALSE(part->other->IsEnabled());
    EXPECT_EQ(part->other->other, part);
    EXPECT_EQ(part->objects, (std::vector<Ref<GameObject>>{made, hand->Child(0)->gameObject()}));
}

TEST(ContentTest, EveryAssetLoads) {
    for (const std::string& name : Pack::AllNames()) Pack::Open(name)->LoadAll();
    Scenes::Load("start");
    RunFrames(2);
    EXPECT_TRUE(FindObject("World/Ground"));
}
