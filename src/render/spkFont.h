#pragma once
#include "engine/Core.h"

class spkFontData;

// Makes a font known as a template: those that stand in for others in some languages are found so.
class spkFont : public Component {
public:
    Ref<spkFontData> data;
};
