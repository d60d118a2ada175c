#include "engine/gfx/Camera.h"

#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"

namespace {
class CameraTest : public testing::Test {
protected:
    CameraTest() { Display::Open({.kind = DisplayKind::Offscreen, .width = 64, .height = 32}); }
    ~CameraTest() override { Display::Close(); }
};

MeshRenderer* AddSquare(Vector3 position, Color color) {
    auto* renderer = GameObject::Create("Square")->AddComponent<MeshRenderer>();
    renderer->transform()->SetPosition(position);
    renderer->mesh = New<Mesh>();
    renderer->mesh->SetVertices(std::array{Vector3(0, 0), Vector3(1, 0), Vector3(0, 1), Vector3(1, 1)});
    renderer->mesh->SetTriangles(std::array{0, 1, 2, 2, 1, 3});
    renderer->sharedMaterials = {New<Material>(Shader::Find("Engine/Sprite"))};
    renderer->SharedMaterial()->SetColor("_Color", color);
    return renderer;
}
}  // namespace

TEST_F(CameraTest, DrawsWhatItSees) {
    auto* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->transform()->SetPosition({0, 0, -10});
    camera->orthographicSize = 1;
    AddSquare({0, 0, 0}, Color::Red());
    RunFrames();
    RenderTarget* screen = RenderTarget::Screen();
    screen->SavePng("/tmp/gfx1.png");
    EXPECT_EQ(screen->Pixel(33, 17), Color32(255, 0, 0));
    EXPECT_EQ(screen->Pixel(31, 17), Color32(0, 0, 0));
}
