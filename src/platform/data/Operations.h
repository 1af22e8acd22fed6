#pragma once
// Operations of components that data calls by name: see Scene.h.
//
//   OPERATIONS(Lamp, SwitchOn, SetPower);     in the source file
//   OPERATION(Lamp, Flash, float);            the same for one that is overloaded: the form with these arguments

#include <span>
#include <tuple>

#include "platform/data/Fields.h"

namespace platform {

struct Operation {
  const char* name;
  void (*call)(Component& target, std::span<const Argument> arguments);
  bool (*takes)(std::span<const Argument> arguments);   // they are of its kinds, and not too many
};

// Of this class or the next one above it; of several forms that which takes these arguments.
const Operation* FindOperation(const TypeInfo& type, std::string_view name, std::span<const Argument> arguments);

// ---------------------------------------------------------------------------------------------------------------
// What follows is the machinery behind the macros.

namespace detail {

void RegisterOperations(const TypeInfo& type, std::initializer_list<Operation> operations);

// Whether it is of that kind. Otherwise, and where nothing was given, the value stays as it is.
template <class V>
bool TakeArgument(const Argument& argument, V& value) {
  if (std::holds_alternative<std::monostate>(argument)) return true;
  if constexpr (std::is_same_v<V, std::string>) {
    if (auto* text = std::get_if<std::string>(&argument)) return value = *text, true;
    return false;
  } else {
    std::optional<double> number;
    if (auto* given = std::get_if<double>(&argument)) number = *given;
    if (auto* flag = std::get_if<bool>(&argument)) number = *flag;
    if constexpr (TabledEnum<V>)
      if (auto* text = std::get_if<std::string>(&argument)) number = GetEnumTable(V{}).ValueOf(*text);
    if (!number) return false;
    if constexpr (std::is_floating_point_v<V>) value = static_cast<V>(*number);
    else value = static_cast<V>(ToIntSaturated(*number));
    return true;
  }
}
template <class T>
bool TakeArgument(const Argument& argument, Ref<T>& value) {   // an object, or its component
  auto* object = std::get_if<Ref<SceneObject>>(&argument);
  if (!object) return std::holds_alternative<std::monostate>(argument);
  if constexpr (std::is_same_v<T, SceneObject>) value = *object;
  else value = dynamic_cast<T*>(FindComponent(*object, Is<T>));
  return value || !*object;
}

// While a call is made ready, a Ref stands for `Lamp* lamp`, which may be none, and for `Lamp& lamp`.
template <class A, class V = std::remove_cvref_t<A>>
using Held = std::conditional_t<std::is_pointer_v<V> || (std::is_class_v<V> && !std::is_same_v<V, std::string>),
                                Ref<std::remove_pointer_t<V>>, V>;
template <class A>
decltype(auto) Given(Held<A>& value) {
  if constexpr (std::is_same_v<Held<A>, Ref<std::remove_cvref_t<A>>>) return *value;
  else return (value);
}

template <class... A>
struct Parameters {
  static bool Take(std::span<const Argument> arguments, std::tuple<Held<A>...>& values) {
    bool fit = arguments.size() <= sizeof...(A);
    const auto take = [&](auto& value) {
      if (arguments.empty()) return;
      fit &= TakeArgument(arguments.front(), value);
      arguments = arguments.subspan(1);
    };
    std::apply([&](auto&... value) { (take(value), ...); }, values);
    return fit;
  }
  static bool Fit(std::span<const Argument> arguments) {
    std::tuple<Held<A>...> values{};
    return Take(arguments, values);
  }
  template <class F>
  static void Pass(std::span<const Argument> arguments, F&& call) {
    std::tuple<Held<A>...> values{};
    Take(arguments, values);
    std::apply([&](auto&... value) { call(Given<A>(value)...); }, values);
  }
};
template <auto Method>
struct OperationOf;
template <class C, class R, class... A, R (C::*Method)(A...)>
struct OperationOf<Method> : Parameters<A...> {
  static void Call(Component& target, std::span<const Argument> arguments) {
    Parameters<A...>::Pass(arguments, [&](auto&&... value) { (static_cast<C&>(target).*Method)(value...); });
  }
};

}  // namespace detail
}  // namespace platform

#define PLATFORM_OPERATION(T, x) {#x, &::platform::detail::OperationOf<&T::x>::Call, &::platform::detail::OperationOf<&T::x>::Fit},

#define OPERATIONS(T, ...)                                                                        \
  [[maybe_unused]] static const bool PLATFORM_JOIN(s_Operations, __COUNTER__) =                   \
      (::platform::detail::RegisterOperations(T::StaticType(), {PLATFORM_EACH(PLATFORM_OPERATION, T, __VA_ARGS__)}), true)

#define OPERATION(T, x, ...)                                                                      \
  [[maybe_unused]] static const bool PLATFORM_JOIN(s_Operations, __COUNTER__) =                   \
      (::platform::detail::RegisterOperations(                                                    \
           T::StaticType(), {{#x, [](::platform::Component& target, std::span<const ::platform::Argument> arguments) { \
             ::platform::detail::Parameters<__VA_ARGS__>::Pass(                                   \
                 arguments, [&](auto&&... value) { static_cast<T&>(target).x(value...); });       \
           }, &::platform::detail::Parameters<__VA_ARGS__>::Fit}}), true)
