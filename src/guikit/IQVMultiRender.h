#pragma once
#include "engine/Core.h"

class qvRenderData;

// A control that draws with several materials; empty when there is nothing to draw.
struct IQVMultiRender {
    virtual ~IQVMultiRender() = default;
    virtual std::vector<Ref<qvRenderData>> RenderMultiple() = 0;
};
