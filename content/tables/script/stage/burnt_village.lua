Chapter1 = stage {
    level = 1, enemy = {3}, win = 3, arms = {1}, walls = 200,
    aim = "Take the rebels' town in the east.",
    goals = {win(), done "Raise soldiers", done "Take a town"},
    first = {"The rebels burn our villages, and sit in the town to the east. " ..
        "Raise soldiers and send them there!"},
}
