-- How the generator passes what is neither number, text nor plain value; see binding.h.
_base_push_functions["Object"] = "pushObject"
-- Nil is an object only where the .pkg file says "= NULL".
_base_is_functions["Object"] = "isObject"

local function converted(type, name)
    _is_functions[type] = "is" .. name
    _to_functions[type] = "to" .. name
end
converted("ScriptFunction", "Function")
for _, enum in ipairs { "Align", "VerticalAlign", "ResolutionPolicy", "ControlEvent", "ControlState",
                        "ProgressKind", "ScrollDirection", "FillOrder" } do
    converted(enum, "Enum")
end
