# setup/prepare --target storeys: finds every #include by which a folder knows what it may not (docs/architecture.md).
cmake_minimum_required(VERSION 3.25)

# storey(folders... KNOWS folders...) puts those folders into one storey. They may include each other and what they know. A folder in
# another one stands in a storey of its own, and comes after that one.
macro(storey)
    cmake_parse_arguments(STOREY "" "" KNOWS ${ARGN})
    list(APPEND FOLDERS ${STOREY_UNPARSED_ARGUMENTS})
    foreach(folder ${STOREY_UNPARSED_ARGUMENTS})
        set(KNOWN_TO_${folder} ${STOREY_UNPARSED_ARGUMENTS} ${STOREY_KNOWS})
    endforeach()
endmacro()

storey(base)
storey(backend/records KNOWS base)
storey(logic KNOWS base backend/records)
storey(backend/client KNOWS base backend/records)
storey(backend/server KNOWS base backend/records logic)
storey(stage KNOWS base)

set(ROOMS base backend/records logic backend/client stage)
set(EVERY_SCREEN client/core client/assets client/mapview client/ui client/input client/platform client/online)
set(THE_MATCH client/session client/hud client/input/map)
set(AROUND_IT client/menus client/multiplayer client/competitive client/online/notices client/platform/deeplinks client/diagnostics)
storey(${EVERY_SCREEN} KNOWS ${ROOMS})
storey(${THE_MATCH} KNOWS ${ROOMS} ${EVERY_SCREEN})
storey(${AROUND_IT} KNOWS ${ROOMS} ${EVERY_SCREEN} ${THE_MATCH})
storey(client/core/app KNOWS ${ROOMS} ${EVERY_SCREEN} ${THE_MATCH} ${AROUND_IT})
storey(tools tests) # no room knows them; what they include is free

# These lead up, and each would cost more to turn round than that brings. No line is ever added here.
set(LEADING_UP
    "client/assets/backdrops/RaruRudaManager.cpp includes client/hud/notifications/NotificationManager.h"
    "client/assets/backdrops/RaruRudaManager.cpp includes client/hud/techtree/TechView.h"
    "client/hud/IngameMenuScreen.h includes client/menus/settings/SettingsScreen.h"
    "client/input/InputBlocks.cpp includes client/diagnostics/console/DebugConsole.h"
    "client/mapview/icons/UIWorldScoreBase.cpp includes client/hud/resources/ResourceManager.h"
    "client/platform/messaging/FirebaseMessagingManager.cpp includes client/platform/deeplinks/DeepLinkManager.h"
    "client/session/ClientBaseResults.cpp includes client/competitive/weekly/WeeklyChallengeAnalytics.h"
    "client/session/ClientBaseResults.cpp includes client/competitive/weekly/WeeklyChallengeModel.h"
    "client/ui/popups/StandardDialogs.cpp includes client/hud/notifications/NotificationManager.h"
    "client/ui/screens/NetworkUtils.cpp includes client/hud/notifications/NotificationManager.h"
    "client/ui/screens/UIManager.cpp includes client/hud/HudScreen.h"
    "client/ui/screens/UIManager.cpp includes client/hud/tutorial/AdvisorManager.h"
    "client/ui/screens/UIManager.cpp includes client/hud/worldicons/UIWorldIconContainer.h"
    "client/ui/widgets/ResourceWidget.cpp includes client/hud/resources/ResourceManager.h"
    "client/ui/widgets/TribeInfoButton.cpp includes client/hud/players/PlayerInfoPopup.h")

foreach(folder ${FOLDERS})
    set(unknown ${FOLDERS})
    list(REMOVE_ITEM unknown ${KNOWN_TO_${folder}})
    list(JOIN unknown "|" unknown)
    file(GLOB_RECURSE files RELATIVE "${CMAKE_SOURCE_DIR}" "${folder}/*.h" "${folder}/*.cpp")
    foreach(file ${files})
        set(UNKNOWN_TO_${file} "${unknown}")
    endforeach()
endforeach()

file(READ "${CMAKE_ARGV3}" files) # the code of all rooms, as CMake knows it
foreach(file ${files})
    file(RELATIVE_PATH file "${CMAKE_SOURCE_DIR}" "${file}")
    if(NOT UNKNOWN_TO_${file})
        list(APPEND faults "error: ${file} stands in no storey (cmake/Storeys.cmake)")
        continue()
    endif()
    file(STRINGS "${file}" lines REGEX "^#include [\"<](${UNKNOWN_TO_${file}})/")
    foreach(line ${lines})
        string(REGEX REPLACE "^#include .([^\">]*).*" "${file} includes \\1" line "${line}")
        if(line IN_LIST LEADING_UP)
            list(REMOVE_ITEM LEADING_UP "${line}")
        else()
            list(APPEND faults "error: ${line}, which it may not know")
        endif()
    endforeach()
endforeach()
foreach(line ${LEADING_UP})
    list(APPEND faults "error: ${line} no longer, so cmake/Storeys.cmake need not say so")
endforeach()
if(faults)
    list(JOIN faults "\n" faults)
    message(NOTICE "${faults}")
    message(FATAL_ERROR "What may include what stands in docs/architecture.md.")
endif()
