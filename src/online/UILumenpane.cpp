#include "online/UILumenpane.h"

CLASS(UILumenpane, Component);

void UILumenpane::ShowH5(const std::string& url) { NotBuiltYet(); }
