#pragma once
#include "combat/guns/Gun.h"

// A gun of content to come: it is shown, but not found.
class ContentTeaserGun : public Gun {};
