#pragma once
#include <string>
#include <string_view>
#include <vector>

struct FieldType;
struct PackEntry;

// Two programs can play together when they tell each other the same, and make floors and fights from the same content.
// A number stands for all that both need alike. It is a part of the rooms' namespaces, and invitations bring it.
namespace PeerVersion {
// That of this program, which is reckoned when somebody asks for it first. Above 0.
int Own();

// What peers know by its name without an event of its own, as each step of an attack. Before the program begins.
void AddName(std::string_view name);

// What it is reckoned from, as texts that are the same in every build: a value that goes over the wire, with all
// fields;
std::string Describe(const FieldType& type);
// and the files of a pack that count. Neither pictures do nor sounds, texts and windows.
std::string Describe(std::string_view pack, const std::vector<PackEntry>& entries);
}  // namespace PeerVersion
