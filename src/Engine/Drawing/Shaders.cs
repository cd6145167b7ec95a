namespace Engine;

/// <summary>All shaders by name: those that come with the engine, and what the game adds.</summary>
public static class Shaders
{
    static readonly Dictionary<string, Shader> known = [];

    static readonly string[] model = ["_MainTex", "_AlbedoMap", "_SpecMap", "_Color", "_ShadowColor"];

    /// <summary>Soft vinyl: what most things are made of.</summary>
    internal static readonly Shader Plain = new("Game/PbrAlbedo", "toy", DrawStage.Solid, model) { CastsShadow = true, HasOutline = true };

    internal static readonly Shader Flat = new("UI/Default", "flat", DrawStage.Flat, "_MainTex") { Blend = DrawBlend.Alpha };

    static Shaders()
    {
        foreach (var shader in (Shader[])[
        Plain, Flat,
        Flat with { Name = "UI/Grey", Program = "flat GREY" },
        Flat with { Name = "UI/Add", Program = "flat ADD" },
        Flat with { Name = "UI/Focus", Program = "flat FOCUS", Properties = ["_MainTex", "_AddColor"] },
        ]) Register(shader);
    }

    /// <summary>Makes a shader known under its name; a later one of the same name takes its place.</summary>
    public static void Register(Shader shader) { lock (known) known[shader.Name] = shader; }

    public static Shader? Find(string name) { lock (known) return known.GetValueOrDefault(name); }
}
