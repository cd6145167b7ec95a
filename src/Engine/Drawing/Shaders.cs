namespace Engine;

/// <summary>
/// All shaders, by name. Those for water, ice and other special surfaces are here as well, because all programs share the code for light,
/// haze and shadows.
/// </summary>
public static class Shaders
{
    static readonly Dictionary<string, Shader> shadersByName = [];

    static readonly string[] modelProperties = ["_AlbedoMap", "_SpecMap", "_Color", "_TintColor", "_ShadowColor"];

    /// <summary>A smooth surface in the light of the scene. Most things are drawn with it.</summary>
    internal static readonly Shader Default = new("Game/PbrAlbedo", "model", DrawStage.Solid, modelProperties)
        { CastsShadow = true, TakesTint = true };

    internal static readonly Shader Flat = new("UI/Default", "flat", DrawStage.Flat, "_MainTex") { Blend = BlendMode.Alpha };

    static readonly Shader iceShader = new("Game/Ice", "liquid ICE", DrawStage.Transparent, "_MainTex", "_MapRect")
        { Blend = BlendMode.Alpha };

    static readonly Shader veilShader = new("Game/Transparent", "model FADE", DrawStage.Transparent, "_MainTex", "_Color")
        { Blend = BlendMode.Alpha, HasDepthPrepass = true };

    static Shaders()
    {
        foreach (var shader in (Shader[])[
            Default,
            Default with { Name = "Game/PbrMetalAlbedoSpecs", Program = "model METAL" },
            Default with { Name = "Game/Grass", Program = "model SWAY", TwoSided = true },
            Default with { Name = "Game/Glow", Program = "model GLOW", TwoSided = true, CastsShadow = false },

            // The ground, and what lies on it. Oil is opaque: it is drawn first, so that the floor below it costs nothing.
            new("Game/Oil", "liquid OIL", DrawStage.Ground, "_MainTex", "_MapRect"),
            new("Game/Floor", "model FLOOR", DrawStage.Ground, "_AlbedoMap", "_Color")
                { IsFloor = true, HasBrightVariant = true, TakesTint = true },
            new("Game/Rims", "liquid RIMS", DrawStage.Ground, "_MainTex", "_MapRect"),
            new("Game/Sea", "liquid SEA", DrawStage.Ground, "_MainTex", "_MapRect") { HasBrightVariant = true },

            // Transparent surfaces.
            iceShader,
            iceShader with { Name = "Game/Water", Program = "liquid WATER" },
            iceShader with { Name = "Game/Ashes", Program = "liquid ASHES" },
            new("Game/Bubble", "bubble", DrawStage.Transparent) { Blend = BlendMode.Alpha },
            veilShader,
            new("Game/Add", "plain", DrawStage.Transparent, "_MainTex", "_TintColor") { Blend = BlendMode.Add, TwoSided = true },
            new("Game/Blend", "plain", DrawStage.Transparent, "_MainTex", "_TintColor") { Blend = BlendMode.Alpha, TwoSided = true },

            // Temporary looks that effects give to an object.
            CreateOverlay("Effect/Grey", "model GREY", "_MainTex"),
            CreateOverlay("Effect/StateColour", "model STATE", "_AlbedoMap", "_SpecMap", "_Color"),
            CreateOverlay("Effect/Blink", "model BLINK"),
            CreateOverlay("Effect/Flash", "model FLASH", "_AlbedoMap", "_SpecMap", "_Flash"),
            CreateOverlay("Effect/FlashMetal", "model FLASH METAL", "_SpecMap", "_Flash"),
            CreateOverlay("Effect/Outline", "model LINED", "_AlbedoMap", "_SpecMap", "_Outline", "_OutLineColor")
                with { HasOutline = true },
            CreateOverlay("Effect/OutlineMetal", "model LINED METAL", "_SpecMap", "_Outline", "_OutLineColor") with { HasOutline = true },
            CreateOverlay("Effect/Dissolve", "model DISSOLVE", "_MainTex", "_Amount", "_StartAmount", "_DissolveColor"),
            CreateOverlay("Effect/Frost", "model FROST", "_MainTex", "_Amount", "_StartAmount", "_DissolveColor"),
            veilShader with { Name = "Effect/Veil", CastsShadow = true },
            new("Effect/Rim", "model RIM", DrawStage.Transparent, "_RimColor") { Blend = BlendMode.Alpha, HasDepthPrepass = true },
            new("Effect/Hide", "model HIDE", DrawStage.Transparent, "_TimeFlow") { Blend = BlendMode.Alpha, HasDepthPrepass = true },
            new("Effect/Flat", "model FLATTEN", DrawStage.Solid, "_AlbedoMap", "_PlaneY", "_LightFactor"),

            // UI elements.
            Flat,
            Flat with { Name = "UI/Grey", Program = "flat GREY" },
            Flat with { Name = "UI/Add", Program = "flat ADD" },
            Flat with { Name = "UI/Focus", Program = "flat FOCUS", Properties = ["_MainTex", "_AddColor"] },
        ]) Register(shader);

        static Shader CreateOverlay(string name, string program, params string[] properties) =>
            new(name, program, DrawStage.Solid, properties) { CastsShadow = true };
    }

    /// <summary>
    /// The quality of surfaces. From 200 on, objects have outlines and gloss, water has waves, and edges are antialiased unless the CPU
    /// does the rendering. From 400 on, objects reflect the sky, water glitters, and shadows are soft.
    /// </summary>
    public static int Detail { get; set; } = 250;

    /// <summary>Registers a shader under its name. A later one with the same name replaces it.</summary>
    public static void Register(Shader shader)
    {
        lock (shadersByName)
        {
            shader.Order = shadersByName.Count;
            shadersByName[shader.Name] = shader;
        }
    }

    static readonly Queue<Shader> prewarmQueue = [];

    /// <summary>
    /// Announces materials that may soon be visible. Their programs are compiled in the meantime, so that
    /// the first frame that shows them isn't delayed.
    /// </summary>
    public static void Prewarm(IEnumerable<Material> materials)
    {
        foreach (var shader in materials.Select(material => material.Shader))
            if (!prewarmQueue.Contains(shader)) prewarmQueue.Enqueue(shader);
    }

    internal static Shader? NextToPrewarm() => prewarmQueue.TryDequeue(out var shader) ? shader : null;

    public static IReadOnlyList<string> Names { get { lock (shadersByName) return [.. shadersByName.Keys]; } }

    public static Shader? Find(string name) { lock (shadersByName) return shadersByName.GetValueOrDefault(name); }
}
