#pragma once

#include <cstdint>
#include <string_view>

/// What the program was doing, for whoever reads how it crashed: a few named lines in buffers of their own, since the handler of a
/// fatal signal may neither allocate nor wait. Setting one costs no allocation either; "last_frame" is set in every frame.
///
///     CrashKeys::Set("loaded_scene", scene);
class CrashKeys {
public:
    static constexpr int MOST = 64;        // a key beyond that is dropped
    static constexpr int LONGEST_KEY = 47; // characters; what is longer is cut
    static constexpr int LONGEST_VALUE = 127;

    /// From any thread.
    static void Set(std::string_view key, std::string_view value);
    static void Set(std::string_view key, int64_t number);

    /// Null where there is none. Safe in a signal handler; a value that is being written may be torn, but always ends.
    static const char* Get(std::string_view key);

    /// Calls visit(key, value) for each, in the order in which they first came. Safe in a signal handler if visit is.
    template<class F> static void ForEach(F visit)
    {
        for (int i = 0; i < Count(); ++i) visit(KeyAt(i), ValueAt(i));
    }

private:
    static int Count();
    static const char* KeyAt(int index);
    static const char* ValueAt(int index);
};
