#pragma once
// Records whose members are written once, in one list, through which whatever reads, writes or prints them walks.
//
//   struct Person : JsonSerializable {
//     KEYED_FIELDS(JsonSerializable, (Text, UserName, "user_name"), (std::int32_t, Age, "age"));
//   };
//   Person::EachField(person, [](const char* key, const char* name, auto& member) { ... });
//
// The base's members come first; EachOwnField leaves them out. NAMED_FIELDS is the same for records whose keys are the names: (Text, UserName).

#include "platform/data/Fields.h"

#define KEYED_FIELDS(Base, ...) FIELD_LIST_(Base, KEYED_FIELD_, __VA_ARGS__)
#define NAMED_FIELDS(Base, ...) FIELD_LIST_(Base, NAMED_FIELD_, __VA_ARGS__)

#define FIELD_LIST_(Base, field, ...)                 \
  PLATFORM_EACH(FIELD_MEMBER_, , __VA_ARGS__)         \
  template <class Self, class Visit>                  \
  static void EachOwnField(Self& self, Visit&& visit) { \
    PLATFORM_EACH(field, self, __VA_ARGS__)           \
  }                                                   \
  template <class Self, class Visit>                  \
  static void EachField(Self& self, Visit&& visit) {  \
    Base::EachField(self, visit);                     \
    EachOwnField(self, visit);                        \
  }                                                   \
  static_assert(true)
#define FIELD_MEMBER_(none, x) FIELD_MEMBER_OF_ x
#define FIELD_MEMBER_OF_(Type, name, ...) Type name{};
#define KEYED_FIELD_(self, x) KEYED_FIELD_OF_ x
#define KEYED_FIELD_OF_(Type, name, key) visit(key, #name, self.name);
#define NAMED_FIELD_(self, x) NAMED_FIELD_OF_ x
#define NAMED_FIELD_OF_(Type, name) visit(#name, #name, self.name);

namespace Talvo {

struct NoFields {   // the base of a record that has none
  template <class Self, class Visit>
  static void EachField(Self&, Visit&&) {}
};

}  // namespace Talvo
