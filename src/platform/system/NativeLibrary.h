#pragma once
// Functions of a library that may or may not be beside the program, called by name. A missing library or function is an
// exception at the call, never the end of the program.
//
//   constexpr NativeLibrary Accounts{"Accounts"};             libAccounts.so
//   bool done = Accounts.Call<bool>("logIn", name, 5);        int32_t logIn(const char* name, int32_t kind)
//
// Texts go out as UTF-8 (a missing one as a null pointer), flags and enums as int32, bytes as pointer and length. A text
// that comes back was made with malloc, and is released here.
//
// A library reaches the game by the callbacks that it is given, and by the one function that the program exports.

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <tuple>
#include <type_traits>
#include <typeinfo>

// Calls an operation of the object with this name, with a text, when the next frame begins. From any thread.
extern "C" void PlatformCall(const char* object, const char* operation, const char* text);

namespace platform {

using MaybeText = std::optional<std::string>;   // where a missing text is not an empty one

class NativeLibrary {
 public:
  constexpr explicit NativeLibrary(const char* name) : m_Name(name) {}

  template <class R = void, class... Args>
  R Call(const char* function, const Args&... args) const {
    return std::apply([&](auto... sent) { return CallNative<R>(function, sent...); }, std::tuple_cat(ToNative(args)...));
  }

  // Functions of the program stand for a library that is not there: all of them, or none where it is.
  template <class R, class... Args>
  void Provide(const char* function, R (*stand)(Args...)) const {
    Provide(function, reinterpret_cast<Function>(stand), typeid(R(Args...)));
  }
  void Withdraw() const;   // all that were provided

 private:
  using Function = void (*)();
  Function Find(const char* function, const std::type_info& signature) const;
  void Provide(const char* function, Function stand, const std::type_info& signature) const;

  static std::tuple<const char*> ToNative(const char* text) { return text; }
  static std::tuple<const char*> ToNative(const std::string& text) { return text.c_str(); }
  static std::tuple<const char*> ToNative(const MaybeText& text) { return text ? text->c_str() : nullptr; }
  static std::tuple<const std::uint8_t*, std::int32_t> ToNative(std::span<const std::uint8_t> bytes) {
    return {bytes.data(), static_cast<std::int32_t>(bytes.size())};
  }
  template <class T>
    requires std::is_scalar_v<T>
  static auto ToNative(T value) {
    if constexpr (std::is_same_v<T, bool> || std::is_enum_v<T>) return std::tuple(static_cast<std::int32_t>(value));
    else return std::tuple(value);
  }

  template <class R, class... Sent>
  R CallNative(const char* function, Sent... sent) const {
    constexpr bool isText = std::is_same_v<R, MaybeText>;
    using Native = std::conditional_t<isText, char*, std::conditional_t<std::is_same_v<R, bool>, std::int32_t, R>>;
    auto call = reinterpret_cast<Native (*)(Sent...)>(Find(function, typeid(Native(Sent...))));
    if constexpr (isText) {
      std::unique_ptr<char, decltype(&std::free)> answer(call(sent...), &std::free);
      return answer ? MaybeText(answer.get()) : std::nullopt;
    } else if constexpr (std::is_same_v<R, bool>) {
      return call(sent...) != 0;
    } else {
      return call(sent...);
    }
  }

  const char* m_Name;
};

}  // namespace platform
