/*
 * Keeps one table for the process, with a name and a mask for each layer, where IgnoreCollision
 * writes a pair into both masks so that Collide can read just one.
 */
#include "platform/physics/Layers.h"

#include <array>

namespace platform::Layers {
namespace {

struct Table {
  std::array<std::string, Count> names{"Default"};
  std::array<std::uint32_t, Count> meets;
  Table() { meets.fill(Everything); }
};
Table s_Table;
int s_Changes = 0;

}  // namespace

void SetName(int layer, std::string name) { s_Table.names.at(layer) = std::move(name); }
const std::string& NameOf(int layer) { return s_Table.names.at(layer); }

// An empty name gives -1, since it would otherwise match the first layer without a name.
int NumberOf(std::string_view name) {
  for (int i = 0; i < Count; ++i)
    if (!name.empty() && s_Table.names[i] == name) return i;
  return -1;
}

void IgnoreCollision(int a, int b, bool ignore) {
  // A repeated request must not count: each change makes FindContacts search all present colliders
  // again.
  if (Collide(a, b) == !ignore) return;
  ++s_Changes;
  std::uint32_t& ofA = s_Table.meets.at(a);
  std::uint32_t& ofB = s_Table.meets.at(b);
  ofA = ignore ? ofA & ~MaskOf(b) : ofA | MaskOf(b);
  ofB = ignore ? ofB & ~MaskOf(a) : ofB | MaskOf(a);
}

bool Collide(int a, int b) { return s_Table.meets.at(a) & MaskOf(b); }

int Changes() { return s_Changes; }

void Reset() {
  s_Table = Table();
  ++s_Changes;
}

}  // namespace platform::Layers
