#pragma once

class SpeculativeRigidbody;

// Puts a body in the way, with all its colliders. Whoever stands there can leave.
void BecomeSolid(SpeculativeRigidbody* body);
