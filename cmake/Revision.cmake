# cmake -D FILE=… -P Revision.cmake: writes the commit that is built into a source file, and leaves it alone while it stays the same.
execute_process(COMMAND git --no-optional-locks describe --always --dirty --abbrev=12 --exclude=*
    OUTPUT_VARIABLE revision OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(NOT revision)
    set(revision Unknown)
endif()
file(CONFIGURE OUTPUT "${FILE}" CONTENT "extern const char* const REVISION;\nconst char* const REVISION = \"${revision}\";\n")
