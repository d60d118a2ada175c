#pragma once

class Component;

// Called for each component when its time has come, to start it. The game may do so in a way of its own.
extern void (*StartOf)(Component& component);
