#pragma once

class SpeculativeRigidbody;

// To the nearest place where the body touches no wall, for who was put somewhere: in a wall nobody can move.
void MoveOutOfWalls(SpeculativeRigidbody& body);
