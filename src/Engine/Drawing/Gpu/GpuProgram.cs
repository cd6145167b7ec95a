/*
 * Builds an OpenGL program from two shader sources and feeds it the values of materials. The
 * constructor compiles, links and then looks up where each value goes: fixed ones land in public
 * fields, those whose names start with an underscore in a table. For each material, Set walks that
 * table and takes the value from the material or the global values. Use must come before Set,
 * because OpenGL writes uniforms to the program in use.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>What a program file is compiled for, besides what the shader itself switches on.</summary>
[Flags]
enum ProgramUse { None = 0, Skin = 1, Outline = 2, Shadow = 4, Textured = 8, Lamps = 16, Letters = 32, Masked = 64, Simple = 128, Fine = 256, Bright = 512 }

/// <summary>A compiled program with the places of its values.</summary>
sealed unsafe class GpuProgram
{
    /// <summary>The texture units that fixed samplers use; those of materials follow.</summary>
    public const int SurfaceUnit = 0, GroundUnit = 1, MaskUnit = 2, AlbedoUnit = 3, FirstFreeUnit = 4;

    enum Kind { Number, Four, Place, Texture }

    readonly GL gl;
    readonly uint handle;
    /// <summary>
    /// Unit is -1 for anything but a texture. Property is the key by which Set looks the value up.
    /// </summary>
    readonly (int Location, int Property, int Unit, Kind Kind)[] values;

    /// <summary>
    /// Locations in the linked program. One is -1 if the shaders don't use that uniform, and OpenGL
    /// ignores writes to -1.
    /// </summary>
    public readonly int Bones, Tint, AlbedoPlace, At, Strength, Amount, Canvas, ToMask, MaskRect, MaskSlices, MaskUvSlices, MaskPart;

    public GpuProgram(GL gl, string name, string vertex, string fragment)
    {
        this.gl = gl;
        handle = gl.CreateProgram();
        uint v = Compile(ShaderType.VertexShader, vertex, name), f = Compile(ShaderType.FragmentShader, fragment, name);
        gl.AttachShader(handle, v);
        gl.AttachShader(handle, f);
        gl.LinkProgram(handle);
        if (gl.GetProgram(handle, ProgramPropertyARB.LinkStatus) == 0) throw new InvalidOperationException($"The program {name} can't be linked: {gl.GetProgramInfoLog(handle)}");
        foreach (var part in (ReadOnlySpan<uint>)[v, f])
        {
            // Attached ones stay in memory, and take as much of it as the program.
            gl.DetachShader(handle, part);
            gl.DeleteShader(part);
        }
        var block = gl.GetUniformBlockIndex(handle, "Frame");
        // The index is uint.MaxValue if the program has no such block. Otherwise the block reads
        // from the buffer at binding point 0.
        if (block != uint.MaxValue) gl.UniformBlockBinding(handle, block, 0);

        // The sampler units below and in the loop are written to the program in use, so this has
        // to come first.
        gl.UseProgram(handle);
        foreach (var (sampler, at) in new[] { ("uSurface", SurfaceUnit), ("uTop", GroundUnit), ("uMask", MaskUnit), ("uAlbedo", AlbedoUnit) })
            if (Find(sampler) is var place and >= 0) gl.Uniform1(place, at);
        (Bones, Tint, AlbedoPlace, At, Strength, Amount) = (Find("uBone"), Find("uTint"), Find("uAlbedoPlace"), Find("uAt"), Find("uStrength"), Find("uAmount"));
        (Canvas, ToMask, MaskRect, MaskSlices, MaskUvSlices, MaskPart) =
            (Find("uCanvas"), Find("uToMask"), Find("uMaskRect"), Find("uMaskSlices"), Find("uMaskUvSlices"), Find("uMaskPart"));

        var found = new List<(int, int, int, Kind)>();
        // Counts up by one per material texture. Units 4 to 14 are available, since GraphicsDevice
        // uploads through unit 15.
        var unit = FirstFreeUnit;
        for (var i = 0u; i < gl.GetProgram(handle, ProgramPropertyARB.ActiveUniforms); i++)
        {
            var uniform = gl.GetActiveUniform(handle, i, out _, out var type);
            if (uniform[0] != '_') continue;
            var location = Find(uniform);
            var isPlace = uniform.EndsWith("Place", StringComparison.Ordinal);
            var isTexture = type == UniformType.Sampler2D;
            if (isTexture) gl.Uniform1(location, unit);
            // With the uniforms _Main, _MainPlace and _Noise in this order, _Main gets unit 4 and
            // _Noise unit 5. _MainPlace loses its last five letters and is stored under the
            // property of _Main, with unit -1.
            found.Add((location, PropertyId.Of(isPlace ? uniform[..^5] : uniform), isTexture ? unit++ : -1,
                isTexture ? Kind.Texture : isPlace ? Kind.Place : type == UniformType.Float ? Kind.Number : Kind.Four));
        }
        values = [.. found];
    }

    int Find(string name) => gl.GetUniformLocation(handle, name);

    uint Compile(ShaderType type, string source, string name)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        return gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0 ? shader
            : throw new InvalidOperationException($"The program {name} can't be compiled: {gl.GetShaderInfoLog(shader)}");
    }

    public void Use() => gl.UseProgram(handle);
    public void Delete() => gl.DeleteProgram(handle);

    /// <summary>Hands over what a material sets, else what holds for all materials.</summary>
    public void Set(Material? material, GraphicsDevice device)
    {
        foreach (var (location, property, unit, kind) in values)
        {
            // The material wins; the global values are asked only if it is null or lacks the
            // property.
            var found = material?.TryGet(property, out var value) == true || GlobalShaderValues.All.TryGet(property, out value);
            switch (kind)
            {
                case Kind.Texture: device.Bind(unit, value.Texture ?? Texture.White); break;
                case Kind.Number: gl.Uniform1(location, value.Number.X); break;
                // Without a value, a place becomes offset 0 and scale 1, which leaves the texture
                // as it is, and other vectors become all ones.
                default: gl.Uniform4(location, found ? value.Number : kind == Kind.Place ? new(0, 0, 1, 1) : Vector4.One); break;
            }
        }
    }
}
