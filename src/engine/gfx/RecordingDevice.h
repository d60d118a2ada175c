#pragma once
#include "engine/gfx/Device.h"

// Draws nothing, but takes note of what it was told to draw: for tests, and to measure the work of the main thread.
class RecordingDevice final : public Device {
public:
    struct Call {
        const RenderTarget* target;
        std::string shader;
        int pass;
        int triangleCount;
    };
    std::vector<Call> calls;

    // Current for as long as it lives.
    RecordingDevice() { SetCurrent(this); }
    ~RecordingDevice() override { SetCurrent(nullptr); }

    bool IsDrawing() const override { return true; }
    void SetTarget(RenderTarget* target, const PixelArea&, RenderTarget*) override { m_target = target; }
    void Draw(const DrawCall& call, int pass) override {
        calls.push_back({m_target, call.shader->Name(), pass, call.indexCount / 3});
    }

private:
    const RenderTarget* m_target = nullptr;
};
