#include "combat/PostShootProjectileModifier.h"

CLASS(PostShootProjectileModifier, Component, NumberBouncesToSet);
