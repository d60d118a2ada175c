#pragma once
#include "../TestMain.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFont.h"
#include "guikit/qvGUIManager.h"

// A GUI manager for a screen of 1280 by 720 GUI pixels, an atlas and a font to draw with.
struct TestGui {
    Ref<qvAtlas> atlas = New<qvAtlas>();
    Ref<qvFont> font = New<qvFont>();
    qvGUIManager* manager;

    TestGui() {
        atlas->material = New<Material>();
        atlas->material->SetMainTexture(New<Texture>(100, 100));
        // A sprite of 20 by 20 pixels, one with borders, and a sheet of letters, each three pixels wide.
        atlas->items = {
            {.name = "plain", .region = {0, 0.8f, 0.2f, 0.2f}, .border = {}, .sizeInPixels = {20, 20}},
            {.name = "sliced", .region = {0, 0.8f, 0.2f, 0.2f}, .border = {4, 6, 5, 5}, .sizeInPixels = {20, 20}},
            {.name = "letters", .region = {0.5f, 0.5f, 0.5f, 0.5f}, .border = {}, .sizeInPixels = {50, 50}}};
        font->atlas = atlas;
        font->sprite = "letters";
        font->size = font->lineHeight = 4;
        for (char32_t letter : U"abcdefgh 一二三四五六七八九十")
            font->glyphs.push_back({.id = static_cast<int>(letter), .width = 3, .height = 4, .xadvance = 3});

        GameObject* root = GameObject::Create("GUI");
        root->SetActive(false);
        auto* camera = GameObject::Create("Camera", root->transform())->AddComponent<Camera>();
        manager = root->AddComponent<qvGUIManager>();
        manager->renderCamera = camera;
        manager->atlas = atlas;
        manager->defaultFont = font;
        manager->fixedWidth = 1280;
        manager->fixedHeight = 720;
        root->SetActive(true);
    }

    // Below the screen or another control, where the parent's upper left corner is the origin.
    template <class T>
    T* Add(const char* name, Vector2 position, Vector2 size, qvControl* parent = nullptr) {
        T* control = parent ? parent->AddControl<T>() : manager->AddControl<T>();
        control->gameObject()->SetName(name);
        control->SetSize(size);
        control->SetRelativePosition(position);
        return control;
    }
};
