/*
 * Hands each call straight on to Preferences and keeps no values itself, so what one instance sets
 * another reads. The setters don't call Save(); whoever wants the values stored at a certain
 * moment calls it himself. Flags arrive as integers from the header: true is 1, and a stored 2
 * reads as false.
 */
#include "core/SettingComponent.h"

#include "engine/content/Preferences.h"

CLASS(SettingComponent, ComponentBase);

bool SettingComponent::HasKey(const std::string& key) const { return Preferences::Has(key); }
std::string SettingComponent::GetString(const std::string& key) const { return Preferences::GetText(key); }
int SettingComponent::GetInt(const std::string& key) const { return Preferences::GetInt(key); }
float SettingComponent::GetFloat(const std::string& key) const { return Preferences::GetFloat(key); }
void SettingComponent::SetString(const std::string& key, const std::string& value) { Preferences::SetText(key, value); }
void SettingComponent::SetInt(const std::string& key, int value) { Preferences::SetInt(key, value); }
void SettingComponent::SetFloat(const std::string& key, float value) { Preferences::SetFloat(key, value); }
void SettingComponent::Save() { Preferences::Save(); }
