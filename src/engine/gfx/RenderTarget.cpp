/*
 * Keeps pictures to draw into, with a pool of spare ones and the one target for the screen. Take
 * hands out a spare of exactly the wanted size, depth and format, or makes a new target; GiveBack
 * puts it into the pool with the number of the frame, by which a later Take drops those left too
 * long.
 */
#include "engine/gfx/RenderTarget.h"

#include "engine/core/Class.h"
#include "engine/gfx/Device.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Graphics.h"
#include "engine/scene/Time.h"

CLASS(RenderTarget, Texture);

namespace {
struct Spare {
    Ref<RenderTarget> target;
    int frame;
};
std::vector<Spare> s_spares;
// A target that nobody asked for so long is let go.
constexpr int kSpareFrames = 30;
}  // namespace

RenderTarget::RenderTarget(int width, int height, int depthBits, TargetFormat format)
    : Texture(width, height, std::vector<Color32>()), m_depthBits(depthBits), m_format(format) {}

Ref<RenderTarget> RenderTarget::Take(int width, int height, int depthBits, TargetFormat format) {
    // A spare given back in frame 100 can still be taken in frame 130, and is dropped in 131.
    std::erase_if(s_spares, [](const Spare& spare) { return spare.frame < Time::FrameCount() - kSpareFrames; });
    auto fits = [&](const Spare& spare) {
        const RenderTarget& target = *spare.target;
        return target.m_width == width && target.m_height == height && target.m_depthBits == depthBits &&
               target.m_format == format;
    };
    auto found = std::ranges::find_if(s_spares, fits);
    if (found == s_spares.end()) return New<RenderTarget>(width, height, depthBits, format);
    Ref<RenderTarget> target = std::move(found->target);
    s_spares.erase(found);
    // The last user may have changed these settings and left a picture, but a taken target has to
    // look like a new one.
    target->filter = TextureFilter::Point;
    target->wrap = TextureWrap::Clamp;
    Graphics::Fill(target, Color::Clear());
    return target;
}

void RenderTarget::GiveBack(Ref<RenderTarget>& target) {
    // Listed twice, a target could be handed to two users at once. An empty reference is left out
    // below.
    bool isHere = std::ranges::any_of(s_spares, [&](const Spare& spare) { return spare.target == target; });
    if (target && !isHere) s_spares.push_back({target, Time::FrameCount()});
    target = nullptr;
}

RenderTarget* RenderTarget::Screen() {
    // The size here is only a start: the check below brings it to the display's, while the object
    // stays the same for those who hold it.
    static const Ref<RenderTarget> screen = New<RenderTarget>(1, 1, 24);
    if (screen->Width() != Display::Width() || screen->Height() != Display::Height())
        screen->Resize(Display::Width(), Display::Height());
    return screen;
}

bool RenderTarget::Supports(TargetFormat format) { return Device::Current().Supports(format); }

const std::vector<Color32>& RenderTarget::Pixels() {
    m_pixels.resize(static_cast<size_t>(m_width) * m_height);
    Device::Current().Read(this, m_pixels);
    // Nothing shines through what the player sees.
    if (this == Screen())
        for (Color32& pixel : m_pixels) pixel.a = 255;
    return m_pixels;
}

void RenderTarget::Resize(int width, int height) {
    m_width = width;
    m_height = height;
    m_device = nullptr;
}
