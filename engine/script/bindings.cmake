# Bindings of native classes for scripts are generated from lists; see the engine's README.
find_program(TOLUA tolua++5.1 REQUIRED)
find_library(TOLUA_LIBRARY tolua++5.1 REQUIRED)
set(SCRIPT_LISTS ${CMAKE_CURRENT_LIST_DIR}/bindings CACHE INTERNAL "")

# Adds to the target what NAME.pkg lists, as the function `int tolua_NAME_open(lua_State*)`.
function(script_bindings target list)
  get_filename_component(name ${list} NAME_WE)
  get_filename_component(folder ${list} DIRECTORY)
  file(GLOB packages CONFIGURE_DEPENDS ${SCRIPT_LISTS}/*.pkg ${folder}/*.pkg)
  set(generated ${CMAKE_CURRENT_BINARY_DIR}/${name}_bindings.cpp)
  add_custom_command(
    OUTPUT ${generated}
    COMMAND ${TOLUA} -D -n ${name} -L ${SCRIPT_LISTS}/hooks.lua -o ${generated} ${list}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    DEPENDS ${packages} ${SCRIPT_LISTS}/hooks.lua)
  target_sources(${target} PRIVATE ${generated})
  set_source_files_properties(${generated} PROPERTIES COMPILE_OPTIONS -w)
endfunction()

script_bindings(engine ${SCRIPT_LISTS}/engine.pkg)
# The archive leaves Lua itself open: it takes the one that lib::lua brings.
target_link_libraries(engine PUBLIC ${TOLUA_LIBRARY} lib::lua)
