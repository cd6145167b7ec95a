namespace Engine;

/// <summary>The layers that cameras and rays choose by. Up to 32 names; a new name takes the next number.</summary>
public static class Layers
{
    static readonly List<string> names = ["Default", "UI"];

    public static int Number(string name)
    {
        var number = names.IndexOf(name);
        if (number >= 0) return number;
        if (names.Count == 32) throw new InvalidOperationException($"No number is left for the layer {name}.");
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
