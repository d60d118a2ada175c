/*
 * Declares the class to the engine; the three methods that take a tracking name all lead to
 * NotBuiltYet.
 */
#include "app/CoroutineComponent.h"

CLASS(CoroutineComponent, ComponentBase);

RunningRoutine* CoroutineComponent::Run(Routine function, const std::string& trackingName) { return NotBuiltYet(); }
void CoroutineComponent::Stop(const std::string& trackingName) { NotBuiltYet(); }
bool CoroutineComponent::IsRunning(const std::string& trackingName) const { return NotBuiltYet(); }
