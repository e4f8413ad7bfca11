# What players get: cmake --install puts it wherever they like, and cpack into a Debian package. It needs nothing of the checkout.

# What uninstalling removes is noted first, for a full disk may end the installation anywhere. It may name more than there is.
install(CODE "
    if(\"\$ENV{DESTDIR}\" STREQUAL \"\")
        file(GLOB_RECURSE files RELATIVE \"${CMAKE_SOURCE_DIR}/assets\" \"${CMAKE_SOURCE_DIR}/assets/*\")
        list(TRANSFORM files PREPEND share/games/quennoria/)
        foreach(size ${ICON_SIZES})
            list(APPEND files share/icons/hicolor/\${size}x\${size}/apps/quennoria.png)
        endforeach()
        list(APPEND files bin/quennoria bin/quennoria-server share/doc/quennoria/copyright share/applications/quennoria.desktop)
        list(TRANSFORM files PREPEND \"\${CMAKE_INSTALL_PREFIX}/\")
        list(JOIN files \"\\n\" files)
        file(APPEND \"${CMAKE_BINARY_DIR}/installed.txt\" \"\${files}\\n\")
    endif()")

install(TARGETS quennoria quennoria-server DESTINATION bin)
install(DIRECTORY assets/atlases assets/data assets/rules assets/sounds assets/templates assets/texts DESTINATION share/games/quennoria
    PATTERN source.txt EXCLUDE # by this the build knows whether the pictures are up to date
    PATTERN templates/gallery EXCLUDE
    PATTERN texts/README.md EXCLUDE
    PATTERN texts/families.txt EXCLUDE)
install(FILES assets/fonts.conf DESTINATION share/games/quennoria)

# Who made it and of what, as the credits in the game say it. What is compiled in wants its licence in every copy, and so do the
# recordings of instruments that can be heard in the sounds.
set(credits "${CMAKE_SOURCE_DIR}/assets/data/Credits.stage")
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS "${credits}")
file(READ "${credits}" credits)
string(REGEX MATCHALL "name=[^={}]+ licence=\"[^\"]+\"" credits "${credits}")
list(TRANSFORM credits REPLACE "name=\"?([^\"]+)\"? licence=\"(.+)\"" "\\1: \\2")
list(JOIN credits "\n" credits)
foreach(package nlohmann-json3-dev libsqlitecpp-dev musescore-general-soundfont-small)
    set(notice "/usr/share/doc/${package}/copyright")
    if(EXISTS "${notice}")
        file(READ "${notice}" notice)
        string(APPEND credits "\n\n----\n\n${notice}")
    else()
        message(WARNING "Whoever gets this build has to get the licence of ${package}, too, and there is no ${notice}")
    endif()
endforeach()
file(CONFIGURE OUTPUT copyright CONTENT "Quennoria is made by Ostrevel. It is made with these, under their own licences:\n\n${credits}\n")
install(FILES "${CMAKE_BINARY_DIR}/copyright" DESTINATION share/doc/quennoria)

foreach(size ${ICON_SIZES})
    install(FILES "assets/atlases/icon/${size}.png" DESTINATION "share/icons/hicolor/${size}x${size}/apps" RENAME quennoria.png)
endforeach()
# The entry names the place of the program, which is chosen only now.
install(CODE "
    set(entry \"${CMAKE_BINARY_DIR}/quennoria.desktop\")
    execute_process(COMMAND \"${CMAKE_SOURCE_DIR}/setup/desktop-entry\" \"\${CMAKE_INSTALL_PREFIX}/bin/quennoria\"
        OUTPUT_FILE \"\${entry}\" COMMAND_ERROR_IS_FATAL ANY)
    set(entries \"\${CMAKE_INSTALL_PREFIX}/share/applications\")
    file(INSTALL \"\${entry}\" DESTINATION \"\${entries}\")
    if(\"\$ENV{DESTDIR}\" STREQUAL \"\") # packages leave the rest to the system
        find_program(UPDATE_ENTRIES update-desktop-database)
        if(UPDATE_ENTRIES)
            execute_process(COMMAND \"\${UPDATE_ENTRIES}\" \"\${entries}\")
        endif()
    endif()")

add_custom_target(uninstall COMMAND "${CMAKE_COMMAND}" -D "LIST=${CMAKE_BINARY_DIR}/installed.txt"
    -P "${CMAKE_SOURCE_DIR}/cmake/Uninstall.cmake" COMMENT "Removing what was installed" VERBATIM)

add_custom_target(installable DEPENDS game quennoria-server)
add_custom_target(debian-package DEPENDS installable)
# The package's folders get the rights that its builder's have, and everybody has to get into them. Ninja runs both in one shell.
add_custom_command(TARGET debian-package POST_BUILD COMMAND umask 022 COMMAND "${CMAKE_CPACK_COMMAND}"
    WORKING_DIRECTORY "${CMAKE_BINARY_DIR}" VERBATIM)

set(CPACK_GENERATOR DEB)
set(CPACK_PROJECT_CONFIG_FILE "${CMAKE_SOURCE_DIR}/cmake/Package.cmake")
set(CPACK_PACKAGE_VENDOR Ostrevel)
set(CPACK_PACKAGE_CONTACT Ostrevel)
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "turn-based strategy game in a world of paper")
set(CPACK_PACKAGE_DESCRIPTION "Tribes on a square grid explore, settle, research, fight and bargain, led by people at one device, people far away, or the computer.
The server through which people far away play is part of it.")
set(CPACK_SET_DESTDIR ON) # so that the desktop entry names the place where the program will be
set(CPACK_INSTALL_PREFIX /usr)
set(CPACK_STRIP_FILES ON)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
# What no program is linked to: the graphics card's library, the letters, and what opens pages and links.
set(CPACK_DEBIAN_PACKAGE_DEPENDS "libgl1, libegl1, fonts-cantarell, fonts-noto-cjk, xdg-utils, desktop-file-utils")
set(CPACK_DEBIAN_PACKAGE_RECOMMENDS ca-certificates)
include(CPack)
