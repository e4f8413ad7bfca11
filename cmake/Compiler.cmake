# How everything is compiled: the same form of C++, warnings as errors, ccache where it is installed.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g1")
set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g")
# -fPIC for its shared libraries, and for all, as precompiled headers serve only files with the same options.
set(CMAKE_CXX_FLAGS_SANITIZE "-O1 -g1 -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer -fPIC")
set(CMAKE_EXE_LINKER_FLAGS_SANITIZE "-fsanitize=address,undefined")

set(CMAKE_RUNTIME_OUTPUT_DIRECTORY "${CMAKE_BINARY_DIR}/bin")
set(CMAKE_ARCHIVE_OUTPUT_DIRECTORY "${CMAKE_BINARY_DIR}/lib")
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY "${CMAKE_BINARY_DIR}/lib")

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER "${CMAKE_SOURCE_DIR}/cmake/cached")
endif()

# The fast linker is worth having, and not worth failing for.
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# -pthread stands here for all or none, as precompiled headers serve only files with the same options.
add_library(quennoria-options INTERFACE)
target_compile_options(quennoria-options INTERFACE -pthread -Wall -Wextra
    # Newer compilers than Debian 12's warn of more, which must stop nobody who wants to play, and are wrong about lasting references.
    $<IF:$<VERSION_LESS:$<CXX_COMPILER_VERSION>,13>,-Werror,-Wno-dangling-reference>
    -fdiagnostics-color=auto
    -Wno-missing-field-initializers # Record{.Member = value} leaves the rest at its defaults
    -Wno-maybe-uninitialized # wrong about every task whose result is a shared pointer
    -Wno-subobject-linkage # takes sources that are compiled together for headers
    "-ffile-prefix-map=${CMAKE_SOURCE_DIR}/=")
target_link_options(quennoria-options INTERFACE -pthread)
target_include_directories(quennoria-options INTERFACE "${CMAKE_SOURCE_DIR}")

# What the rules compute must be the same on every machine: no fused operations, and numbers that wrap.
add_library(quennoria-exact INTERFACE)
target_compile_options(quennoria-exact INTERFACE -ffp-contract=off -fwrapv -fno-fast-math)
