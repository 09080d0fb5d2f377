-- Whatever a class can do, wrong things are refused: none at all, an object that is gone, another kind, too many.
-- Only delete() does nothing whatever it is given: objects go by themselves.
local other = coroutine.create(function() end)
local many = {}
for i = 1, 20 do many[i] = other end

function expectRefusals(class)
    for name, call in pairs(class) do
        if type(call) == "function" and name:sub(1, 1) ~= "." and name ~= "delete" then
            assert(not pcall(call), name .. " with nothing")
            assert(not pcall(call, nil), name .. " of an object that is gone")
            assert(not pcall(call, other), name .. " of another kind")
            assert(not pcall(call, class, unpack(many)), name .. " with anything")
        end
    end
end
