namespace Engine;

/// <summary>The layers by which cameras and rays select objects. There can be 32; a new name gets the next free number.</summary>
public static class Layers
{
    static readonly List<string> names = ["Default", "UI"];

    public static int Number(string name)
    {
        var number = names.IndexOf(name);
        if (number >= 0) return number;
        if (names.Count == 32) throw new InvalidOperationException($"The layer {name} can't be added: all 32 layers are in use.");
        names.Add(name);
        return names.Count - 1;
    }

    public static string Name(int number) => names[number];

    public static uint Mask(params ReadOnlySpan<string> layers)
    {
        var mask = 0u;
        foreach (var layer in layers) mask |= 1u << Number(layer);
        return mask;
    }
}
