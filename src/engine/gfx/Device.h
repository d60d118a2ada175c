#pragma once
#include <span>

#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/math/Matrix4.h"

struct PixelArea {
    int x = 0, y = 0, width = 0, height = 0;
};

// Triangles with one look.
struct DrawCall {
    static constexpr Matrix4 kInWorld;

    const Shader* shader = nullptr;
    const Material* material = nullptr;
    const PropertyValues* values = nullptr;  // go before those of the material; may be null
    Texture* mainTexture = nullptr;          // goes before all others, unless it is null
    const Mesh* mesh = nullptr;              // null for the vertices of the last Upload
    const Matrix4* objectToWorld = &kInWorld;
    int firstIndex = 0, indexCount = 0;
};

// What the drawing layer asks of the machine. This one does nothing.
class Device {
public:
    virtual ~Device() = default;
    static Device& Current() { return *s_current; }
    // Null returns to the one that does nothing.
    static void SetCurrent(Device* device);

    // False when cameras needn't do more than find out what they see.
    virtual bool IsDrawing() const { return false; }
    virtual bool Supports(TargetFormat) { return true; }
    // All further drawing goes into this part of the target. Another target may lend its depth.
    virtual void SetTarget(RenderTarget* target, const PixelArea& area, RenderTarget* depthFrom = nullptr) {}
    virtual void SetViewProjection(const Matrix4& matrix) {}
    // Null leaves the colours.
    virtual void Clear(const Color* color, bool depth) {}
    virtual void Upload(std::span<const Vertex> vertices, std::span<const int> indices) {}
    virtual void Draw(const DrawCall& call, int pass) {}
    virtual void Read(RenderTarget* target, std::span<Color32> pixels) {}
    virtual void ShowOnWindow(RenderTarget* target, int width, int height) {}

private:
    static Device* s_current;
};
