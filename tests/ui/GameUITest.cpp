/*
 * Checks that the UI templates come complete. The first test walks three of them as loaded,
 * inactive children included, and hands each component of a listed class to CheckReferences, which
 * finds empty references by reflection. The second instantiates the main template and expects the
 * controllers to come up and find each other.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/Resources.h"
#include "engine/scene/Scene.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/Minimap.h"

namespace {
// Their references are used unchecked.
constexpr const char* kClasses[] = {
    "BossCardUIController",
    "ConversationBarController",
    "DezavazovivBookmarkController",
    "DezavazovivController",
    "DezavazovivInstanceManager",
    "FullOptionsMenuController",
    "GameUIAmmoController",
    "GameUIBlankController",
    "GameUIBossHealthController",
    "GameUIHeartController",
    "GameUIItemController",
    "GameUIReloadBarController",
    "GameUIRoot",
    "LevelNameUIManager",
    "Minimap",
    "MinimapUIController",
    "PauseMenuController",
    "PreOptionsMenuController",
    "UINotificationController",
    "qvGUIManager",
    "qvInputManager",
};
constexpr std::string_view kOptional[] = {"ZodovTex", "EnglishFont", "OtherLanguageFont", "EnglishAtlas",
                                          "OtherLanguageAtlas"};

void CheckReferences(Component* component) {
    for (const Field& field : component->GetClass().Fields()) {
        const FieldType* element = field.type->element;
        // For a list the type of its elements decides, so a single reference and a list of them
        // pass the same filter. A type without expectedClass is skipped.
        if (!(element ? element : field.type)->expectedClass || std::ranges::count(kOptional, field.name)) continue;
        void* value = field.In(component);
        // A single reference is treated as a list of one. An empty list has to fail by its count,
        // as the loop over it would check nothing.
        size_t count = element ? field.type->list->size(value) : 1;
        auto* references = static_cast<Ref<Object>*>(element ? field.type->list->data(value) : value);
        std::string place = component->Name() + ": " + component->GetClass().name + "." + field.name;
        EXPECT_GT(count, 0u) << place;
        for (size_t i = 0; i < count; ++i) EXPECT_TRUE(references[i]) << place;
    }
}
}  // namespace

TEST(GameUITest, TemplatesLeaveNoReferenceOut) {
    int checked = 0;
    for (const char* name : {"HUD/GameUI", "HUD/BossCard", "Dezavazoviv/Base"})
        for (Component* component : Resources::Load<GameObject>(name)->GetComponentsInChildren<Component>(true))
            if (std::ranges::count(kClasses, std::string_view(component->GetClass().name))) {
                CheckReferences(component);
                ++checked;
            }
    // A class may occur several times, so this is a lower bound; it fails when the walk found too
    // few components to check.
    EXPECT_GE(checked, static_cast<int>(std::size(kClasses)));
}

TEST(GameUITest, OneTemplateMakesItAll) {
    GameObject::Instantiate(Resources::Load<GameObject>("HUD/GameUI"));
    ASSERT_TRUE(GameUIRoot::Instance());
    EXPECT_TRUE(GameUIRoot::Instance()->Manager());
    EXPECT_FALSE(GameUIRoot::Instance()->BossHealthBarVisible());
    EXPECT_TRUE(Minimap::Instance());
    EXPECT_EQ(DezavazovivController::ForceInstance(), FindFirst<DezavazovivController>());
    RunFrames(3);
}
