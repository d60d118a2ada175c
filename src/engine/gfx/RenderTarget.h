#pragma once
#include "engine/gfx/Texture.h"

// HighRange holds values above 1 where the device can do that, and is the same as Default elsewhere.
ENUM(TargetFormat, Default, HighRange);

// A picture that is drawn into, and then read by shaders like any texture. It begins clear.
class RenderTarget final : public Texture {
public:
    // Depth bits: 0, 16 or 24, the latter with a stencil.
    RenderTarget(int width, int height, int depthBits = 0, TargetFormat format = TargetFormat::Default);

    // Temporary targets come from a pool. One that isn't given back ends with its last reference.
    //     Ref<RenderTarget> buffer = RenderTarget::Take(480, 270, 24);
    //     ...
    //     RenderTarget::GiveBack(buffer);
    static Ref<RenderTarget> Take(int width, int height, int depthBits = 0,
                                  TargetFormat format = TargetFormat::Default);
    static void GiveBack(Ref<RenderTarget>& target);  // leaves the reference empty

    // What the player sees; cameras without a target of their own draw into it. Changes its size with the display.
    static RenderTarget* Screen();

    int DepthBits() const { return m_depthBits; }
    TargetFormat Format() const { return m_format; }
    static bool Supports(TargetFormat format);
    // False once the device has lost the content, as phones do when the game is put aside.
    bool HasContent() const { return !m_device || m_device->IsUsable(); }

    const std::vector<Color32>& Pixels() override;
    // Forgets the content.
    void Resize(int width, int height);

private:
    friend class GlesDevice;

    int m_depthBits;
    TargetFormat m_format;
};
