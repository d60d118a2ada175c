/*
 * Looks layers up by name or number in one table, built from the enum's own list.
 */
#include "engine/gfx/Layers.h"

#define TEXT_OF(...) #__VA_ARGS__
// The second macro lets LAYER_NUMBERS expand first; # alone would yield its name.
#define EXPANDED_TEXT_OF(...) TEXT_OF(__VA_ARGS__)

static const EnumNames& Names() {
    static const EnumNames names("Layers", EXPANDED_TEXT_OF(LAYER_NUMBERS));
    return names;
}

int Layers::Find(std::string_view name) { return Names().ValueOf(name).value_or(-1); }

std::string_view Layers::Name(int layer) { return Names().TextOf(layer); }
