# The bindings of engine classes for scripts are generated from the lists in bindings/.
find_program(TOLUA tolua++5.1 REQUIRED)
find_library(TOLUA_LIBRARY tolua++5.1 REQUIRED)

set(lists ${CMAKE_CURRENT_LIST_DIR}/bindings)
set(generated ${CMAKE_CURRENT_BINARY_DIR}/script_bindings.cpp)
file(GLOB packages CONFIGURE_DEPENDS ${lists}/*.pkg)
add_custom_command(
  OUTPUT ${generated}
  COMMAND ${TOLUA} -D -n engine -L ${lists}/hooks.lua -o ${generated} ${lists}/engine.pkg
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  DEPENDS ${packages} ${lists}/hooks.lua)
target_sources(engine PRIVATE ${generated})
set_source_files_properties(${generated} PROPERTIES COMPILE_OPTIONS -w)
# The archive leaves Lua itself open: it takes the one that lib::lua brings.
target_link_libraries(engine PUBLIC ${TOLUA_LIBRARY} lib::lua)
