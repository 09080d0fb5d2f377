-- How the generator passes what is neither number, text nor plain value; see binding.h.
_base_push_functions["Object"] = "pushObject"
-- Nil is an object only where the .pkg file says "= NULL".
_base_is_functions["Object"] = "isObject"

-- What a function finds out when it runs: a text or nil, a list.
_push_functions["ScriptValue"] = "pushValue"

local function converted(type, name)
    _is_functions[type] = "is" .. name
    _to_functions[type] = "to" .. name
end
converted("ScriptFunction", "Function")
converted("ScriptBytes", "Bytes")
for _, enum in ipairs { "Align", "VerticalAlign", "ResolutionPolicy", "ControlEvent", "ControlState",
                        "ProgressKind", "ScrollDirection", "FillOrder" } do
    converted(enum, "Enum")
end

-- The module itself says which objects can arrive as its classes. Those without members stand in another list.
local register = classClass.register
function classClass:register(indent)
    register(self, indent)
    if #self > 0 and get_push_function(self.type) == "pushObject" then
        output(('%sengine::addScriptType<%s>("%s");'):format(indent or "", self.type, self.type))
    end
end

-- Every list but the engine's own knows the engine's classes, without their members: what descends from an
-- object is counted as one.
function preprocess_hook(package)
    if package.name == "engine" then return end
    local tree = {}
    for line in io.lines "engine/script/bindings/engine.pkg" do
        local list = line:match '^$pfile "(.-)"'
        for declaration in list and io.lines(list) or function() end do
            declaration = declaration:match "^(class .-) {$"
            if declaration then table.insert(tree, declaration .. " {};\n") end
        end
    end
    package.code = table.concat(tree) .. package.code
end
