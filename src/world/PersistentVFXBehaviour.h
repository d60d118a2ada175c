/*
 * Gives a behaviour type that adds no members to OrvikBehaviour.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class PersistentVFXBehaviour : public OrvikBehaviour {};
