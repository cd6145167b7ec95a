using System.Numerics;
using Base;

namespace Engine;

/// <summary>The look of a surface: a shader, with the textures, numbers, colours and vectors that it reads.</summary>
/// <remarks>
/// In content files: <c>&lt;Material shader="Game/Sea"&gt;</c> holding elements <c>Texture</c>, <c>Float</c>, <c>Colour</c> and
/// <c>Vector</c>, each with a <c>name</c> and a <c>value</c>.
/// </remarks>
public sealed class Material : IResource<Material>
{
    static string IResource<Material>.Folder => "Material";

    static Material? IResource<Material>.Load(string path)
    {
        if (Resources.Files.Find(path) is not { } file) return null;
        var markup = Markup.Read(file);
        var material = new Material(markup["shader"] ?? "", Path.GetFileName(path));
        foreach (var value in markup.Children)
        {
            var (name, text) = (value["name"] ?? "", value["value"] ?? "");
            try
            {
                switch (value.Name)
                {
                    case "Texture": material.SetTexture(name, Resources.Find<Texture>(text)); break;
                    case "Float": material.SetFloat(name, Engine.Values.Parse<float>(text)); break;
                    case "Colour": material.SetColour(name, Colour.Parse(text)); break;
                    case "Vector": material.SetVector(name, Engine.Values.Parse<Vector4>(text)); break;
                    default: throw new FormatException($"A material can't contain {value.Name}.");
                }
            }
            catch (FormatException error) { throw value.Error(error.Message); }
        }
        return material;
    }

    /// <summary>The material of everything that doesn't name one.</summary>
    public static Material Default { get; } = new("Game/PbrAlbedo", "Default");

    /// <summary>
    /// Returns the material that a model file refers to by name, or <see cref="Default"/> if the content has none of that name.
    /// </summary>
    internal static Material ForModel(string name) => name == "" ? Default : Resources.FindOptional<Material>(name) ?? Default;

    internal readonly record struct Value(int Property, Vector4 Number, Texture? Texture);

    static int lastId;

    internal readonly int Id = Interlocked.Increment(ref lastId);
    internal Value[] Values = [];

    public Material(string shader, string name = "") => (ShaderName, Name) = (shader, name);

    /// <summary>Creates a copy of another material.</summary>
    public Material(Material other) : this(other.ShaderName, other.Name) => Values = [.. other.Values];

    public string Name { get; set; }

    /// <summary>The name of the shader. An unknown one is drawn like <see cref="Shaders.Default"/>.</summary>
    public string ShaderName
    {
        get;
        set
        {
            field = value;
            Shader = Shaders.Find(value) ?? Shaders.Default;
        }
    }

    internal Shader Shader { get; private set; } = Shaders.Default;

    /// <summary>Whether the shader reads a value of this name, or one was set.</summary>
    public bool Has(string property) => Shader.Properties.Contains(property) || IndexOf(PropertyId.Of(property)) >= 0;

    /// <summary>Returns a texture, or null if it isn't set. Unset textures are drawn as white.</summary>
    public Texture? GetTexture(string property) => Get(property).Texture;

    public void SetTexture(string property, Texture? texture)
    {
        var offsetAndScale = Get(property).Number;
        Set(property, offsetAndScale == default ? new(0, 0, 1, 1) : offsetAndScale, texture);
    }

    public float GetFloat(string property) => Get(property).Number.X;
    public void SetFloat(string property, float value) => Set(property, new(value, 0, 0, 0));

    public Colour GetColour(string property) => ToColour(Get(property).Number);
    public void SetColour(string property, Colour value) => Set(property, new(value.R, value.G, value.B, value.A));

    public Vector4 GetVector(string property) => Get(property).Number;
    public void SetVector(string property, Vector4 value) => Set(property, value);

    /// <summary>Sets how far the texture is shifted over the surface; 1 is its whole width or height.</summary>
    public void SetTextureOffset(string property, Vector2 offset) =>
        Set(property, new Vector4(offset, GetTextureScale(property).X, GetTextureScale(property).Y), GetTexture(property));

    public Vector2 GetTextureOffset(string property)
    {
        var offsetAndScale = Get(property).Number;
        return new(offsetAndScale.X, offsetAndScale.Y);
    }

    public void SetTextureScale(string property, Vector2 scale) =>
        Set(property, new Vector4(GetTextureOffset(property), scale.X, scale.Y), GetTexture(property));

    public Vector2 GetTextureScale(string property)
    {
        var offsetAndScale = Get(property).Number;
        return offsetAndScale.Z == 0 && offsetAndScale.W == 0 ? Vector2.One : new(offsetAndScale.Z, offsetAndScale.W);
    }

    /// <summary>The texture "_MainTex".</summary>
    public Texture? MainTexture { get => GetTexture("_MainTex"); set => SetTexture("_MainTex", value); }

    Value Get(string property) => TryGet(PropertyId.Of(property), out var value) ? value : default;

    void Set(string property, Vector4 number, Texture? texture = null)
    {
        var id = PropertyId.Of(property);
        var i = IndexOf(id);
        if (i < 0)
        {
            i = Values.Length;
            Array.Resize(ref Values, i + 1);
        }
        Values[i] = new(id, number, texture);
    }

    static readonly int colourId = PropertyId.Of("_Color");
    static readonly int tintColourId = PropertyId.Of("_TintColor");
    static readonly int shadowColourId = PropertyId.Of("_ShadowColor");

    /// <summary>The colour that the whole mesh is multiplied with.</summary>
    internal Colour Tint => Values.Length == 0 ? Colour.White : GetColourOrWhite(colourId) * GetColourOrWhite(tintColourId);

    /// <summary>Whether objects with this material cast shadows. A "_ShadowColor" whose channels are all 0 turns them off.</summary>
    internal bool HasShadow => Shader.CastsShadow && (Values.Length == 0 || GetColourOrWhite(shadowColourId) != default);

    Colour GetColourOrWhite(int property) => TryGet(property, out var value) ? ToColour(value.Number) : Colour.White;

    static Colour ToColour(Vector4 channels) => new(channels.X, channels.Y, channels.Z, channels.W);

    internal bool TryGet(int property, out Value value)
    {
        var i = IndexOf(property);
        value = i < 0 ? default : Values[i];
        return i >= 0;
    }

    int IndexOf(int property)
    {
        for (var i = 0; i < Values.Length; i++)
            if (Values[i].Property == property) return i;
        return -1;
    }

    public override string ToString() => Name == "" ? ShaderName : Name;
}

/// <summary>Ids for the names of shader values, for fast look-ups.</summary>
static class PropertyId
{
    static readonly Dictionary<string, int> ids = [];

    public static int Of(string name)
    {
        lock (ids)
        {
            if (ids.TryGetValue(name, out var known)) return known;
            ids.Add(name, ids.Count);
            return ids.Count - 1;
        }
    }
}

/// <summary>Shader values for every material that doesn't set its own.</summary>
public static class GlobalShaderValues
{
    internal static readonly Material All = new("");

    public static void SetFloat(string property, float value) => All.SetFloat(property, value);
    public static void SetColour(string property, Colour value) => All.SetColour(property, value);
    public static void SetVector(string property, Vector4 value) => All.SetVector(property, value);
    public static void SetTexture(string property, Texture? value) => All.SetTexture(property, value);
    public static float GetFloat(string property) => All.GetFloat(property);
}
