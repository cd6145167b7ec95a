using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Optional features that a program can be compiled with, in addition to the symbols that its shader defines.</summary>
[Flags]
enum ShaderFeatures
{
    None = 0, Skin = 1, Outline = 2, Shadow = 4, Textured = 8, Lamps = 16,
    Letters = 32, Masked = 64, Simple = 128, Fine = 256, Bright = 512, Blank = 1024,
}

/// <summary>A compiled program with the locations of its uniforms.</summary>
sealed unsafe class ShaderProgram
{
    /// <summary>Texture units of the fixed samplers. The textures of materials use the units from <see cref="FirstFreeUnit"/> on.</summary>
    public const int SurfaceUnit = 0, GroundUnit = 1, MaskUnit = 2, AlbedoUnit = 3, FirstFreeUnit = 4;

    enum Kind { Float, Vector, TextureTransform, Texture }

    /// <summary>A uniform that materials set.</summary>
    /// <param name="Unit">The texture unit; only used for textures.</param>
    readonly record struct Value(Kind Kind, int Location, int Property, int Unit = -1);

    readonly GL gl;
    readonly uint handle;
    readonly Value[] values;

    public readonly int Bones, Tint, OutlineColour, AlbedoTransform, At, Strength, Amount, Canvas, ToMask, MaskRect, MaskSlices,
        MaskUvSlices, MaskPart;

    public ShaderProgram(GL gl, string name, string vertex, string fragment)
    {
        this.gl = gl;
        handle = gl.CreateProgram();
        Link(Compile(ShaderType.VertexShader, vertex, name), Compile(ShaderType.FragmentShader, fragment, name), name);
        var block = gl.GetUniformBlockIndex(handle, "Frame");
        if (block != uint.MaxValue) gl.UniformBlockBinding(handle, block, 0);

        // A program may lack some of these uniforms. Their location is then -1, and OpenGL ignores values for it.
        gl.UseProgram(handle);
        gl.Uniform1(Find("uSurface"), SurfaceUnit);
        gl.Uniform1(Find("uTop"), GroundUnit);
        gl.Uniform1(Find("uMask"), MaskUnit);
        gl.Uniform1(Find("uAlbedo"), AlbedoUnit);
        Bones = Find("uBone");
        Tint = Find("uTint");
        OutlineColour = Find("uOutline");
        AlbedoTransform = Find("uAlbedoPlace");
        At = Find("uAt");
        Strength = Find("uStrength");
        Amount = Find("uAmount");
        Canvas = Find("uCanvas");
        ToMask = Find("uToMask");
        MaskRect = Find("uMaskRect");
        MaskSlices = Find("uMaskSlices");
        MaskUvSlices = Find("uMaskUvSlices");
        MaskPart = Find("uMaskPart");
        values = [.. FindMaterialValues()];
    }

    int Find(string name) => gl.GetUniformLocation(handle, name);

    /// <summary>
    /// Finds the uniforms that materials set. Their names start with an underscore.
    /// "_NamePlace" holds the offset and scale of the texture "_Name".
    /// </summary>
    List<Value> FindMaterialValues()
    {
        const string place = "Place";
        var found = new List<Value>();
        var unit = FirstFreeUnit;
        for (var i = 0u; i < gl.GetProgram(handle, ProgramPropertyARB.ActiveUniforms); i++)
        {
            var name = gl.GetActiveUniform(handle, i, out _, out var type);
            if (name[0] != '_') continue;
            var location = Find(name);
            if (type == UniformType.Sampler2D)
            {
                gl.Uniform1(location, unit);
                found.Add(new(Kind.Texture, location, PropertyId.Of(name), unit));
                unit++;
            }
            else if (name.EndsWith(place, StringComparison.Ordinal))
                found.Add(new(Kind.TextureTransform, location, PropertyId.Of(name[..^place.Length])));
            else
                found.Add(new(type == UniformType.Float ? Kind.Float : Kind.Vector, location, PropertyId.Of(name)));
        }
        return found;
    }

    void Link(uint vertex, uint fragment, string name)
    {
        gl.AttachShader(handle, vertex);
        gl.AttachShader(handle, fragment);
        gl.LinkProgram(handle);
        if (gl.GetProgram(handle, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"The shader program {name} can't be linked: {gl.GetProgramInfoLog(handle)}");
        foreach (var part in (ReadOnlySpan<uint>)[vertex, fragment])
        {
            // Detach the shaders. Otherwise they aren't freed, and take as much memory as the program.
            gl.DetachShader(handle, part);
            gl.DeleteShader(part);
        }
    }

    uint Compile(ShaderType type, string source, string name)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0) return shader;
        throw new InvalidOperationException($"The shader program {name} can't be compiled: {gl.GetShaderInfoLog(shader)}");
    }

    public void Use() => gl.UseProgram(handle);
    public void Delete() => gl.DeleteProgram(handle);

    /// <summary>Sets the uniforms from a material, or from the global values if the material doesn't have them.</summary>
    public void Set(Material? material, GraphicsDevice device)
    {
        foreach (var (kind, location, property, unit) in values)
        {
            var found = material?.TryGet(property, out var value) == true || GlobalShaderValues.All.TryGet(property, out value);
            switch (kind)
            {
                case Kind.Texture: device.Bind(unit, value.Texture ?? Texture.White); break;
                case Kind.Float: gl.Uniform1(location, value.Number.X); break;
                case Kind.TextureTransform: gl.Uniform4(location, found ? value.Number : new(0, 0, 1, 1)); break;
                case Kind.Vector: gl.Uniform4(location, found ? value.Number : Vector4.One); break;
            }
        }
    }
}
