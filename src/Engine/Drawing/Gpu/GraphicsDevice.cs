using System.Reflection;
using System.Text;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// The graphics card, or the program that stands in for it: holds what was uploaded and compiled. For the main thread only.
/// </summary>
sealed unsafe partial class GraphicsDevice
{
    readonly Dictionary<(string, ShaderFeatures), ShaderProgram> programs = [];
    readonly uint[] boundTextures = new uint[16];
    int activeUnit = -1;

    /// <summary>What is bound while a program makes the corners itself.</summary>
    uint emptyVertexArray;

    public GraphicsDevice(Func<string, nint> findFunction)
    {
        Gl = GL.GetApi(findFunction);
        Name = Gl.GetStringS(StringName.Renderer) ?? "";
        IsSoftware = new[] { "llvmpipe", "softpipe", "swrast", "SwiftShader", "Basic Render" }.Any(Name.Contains);
        TextureAtlas.Reset();
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        // Front sides run clockwise in our left-handed space.
        Gl.FrontFace(FrontFaceDirection.CW);
        Gl.DepthFunc(DepthFunction.Lequal);
    }

    public GL Gl { get; }
    public string Name { get; }

    /// <summary>The version of OpenGL; 0.0 for one that is too old to tell.</summary>
    public Version Version => new(Gl.GetInteger(GetPName.MajorVersion), Gl.GetInteger(GetPName.MinorVersion));

    /// <summary>
    /// In megabytes; without a card it is that of the machine. Drivers have two ways to tell, and some tell nothing: then it is 0.
    /// </summary>
    public int MemoryMegabytes
    {
        get
        {
            const GetPName dedicated = (GetPName)0x9047, freeForTextures = (GetPName)0x87FC;
            if (IsSoftware) return (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
            if (Gl.IsExtensionPresent("GL_NVX_gpu_memory_info")) return Gl.GetInteger(dedicated) >> 10;
            if (!Gl.IsExtensionPresent("GL_ATI_meminfo")) return 0;
            Span<int> free = stackalloc int[4];
            Gl.GetInteger(freeForTextures, free);
            return free[0] >> 10;
        }
    }

    /// <summary>Whether the processor does the drawing.</summary>
    public bool IsSoftware { get; }

    /// <summary>Draw calls and triangles since they were last set to 0.</summary>
    public int DrawCalls, Triangles;

    /// <summary>A program compiled for a use, when it is first needed.</summary>
    /// <param name="source">The file, and what the shader switches on in it.</param>
    public ShaderProgram GetProgram(string source, ShaderFeatures use)
    {
        if (programs.TryGetValue((source, use), out var known)) return known;
        var words = source.Split(' ');
        var start = new StringBuilder("#version 330 core\n");
        foreach (var word in words.Skip(1)) start.Append($"#define {word}\n");
        foreach (var one in Enum.GetValues<ShaderFeatures>())
            if (one != 0 && use.HasFlag(one)) start.Append($"#define {one.ToString().ToUpperInvariant()}\n");
        var body = ReadSource(words[0]);
        return programs[(source, use)] = new(Gl, $"{source} ({use})", $"{start}#define VERTEX\n{body}", $"{start}#define FRAGMENT\n{body}");
    }

    /// <summary>
    /// Makes ready a program that may be needed soon. Without a graphics card each takes almost a megabyte of memory, and many are
    /// never needed: there it goes again, for the driver has it on the disk now and finds it in a millisecond.
    /// </summary>
    public void Precompile(string source, ShaderFeatures use)
    {
        if (programs.ContainsKey((source, use))) return;
        var program = GetProgram(source, use);
        if (!IsSoftware) return;
        programs.Remove((source, use));
        program.Delete();
    }

    static string ReadSource(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name)
            ?? throw new FileNotFoundException($"There is no program file {name}.");
        using var reader = new StreamReader(stream);
        const string include = "#include ";
        var text = new StringBuilder();
        while (reader.ReadLine() is { } line)
        {
            var isInclude = line.StartsWith(include, StringComparison.Ordinal);
            text.Append(isInclude ? ReadSource(line[include.Length..].Trim()) : line).Append('\n');
        }
        return text.ToString();
    }

    /// <summary>Makes a texture the one that a unit reads, uploading it when it is new or changed.</summary>
    public void Bind(int unit, ISurface surface) => Bind(unit, Handle(surface));

    public void Bind(int unit, uint texture)
    {
        if (boundTextures[unit] == texture) return;
        boundTextures[unit] = texture;
        ActivateUnit(unit);
        Gl.BindTexture(TextureTarget.Texture2D, texture);
    }

    void ActivateUnit(int unit)
    {
        if (activeUnit == unit) return;
        activeUnit = unit;
        Gl.ActiveTexture(TextureUnit.Texture0 + unit);
    }

    /// <summary>How new colours, which have their alpha multiplied in, meet those that are there.</summary>
    public void SetBlend(BlendMode blend)
    {
        if (blend == BlendMode.None)
        {
            Gl.Disable(EnableCap.Blend);
            return;
        }
        Gl.Enable(EnableCap.Blend);
        switch (blend)
        {
            case BlendMode.Alpha: Gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha); break;
            case BlendMode.Add: Gl.BlendFunc(BlendingFactor.One, BlendingFactor.One); break;
            case BlendMode.Multiply: Gl.BlendFunc(BlendingFactor.Zero, BlendingFactor.SrcColor); break;
        }
    }

    public void Switch(EnableCap what, bool on)
    {
        if (on) Gl.Enable(what);
        else Gl.Disable(what);
    }

    /// <summary>Draws a run of triangles of the bound corners.</summary>
    public void DrawIndexed(int first, int count, int times = 1)
    {
        DrawCalls++;
        Triangles += count / 3 * times;
        if (times == 1) Gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * 4));
        else Gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * 4), (uint)times);
    }

    /// <summary>Draws a square whose corners the program makes itself.</summary>
    public void DrawQuad()
    {
        DrawCalls++;
        if (emptyVertexArray == 0) emptyVertexArray = Gl.GenVertexArray();
        Gl.BindVertexArray(emptyVertexArray);
        Gl.DrawArrays(PrimitiveType.TriangleStrip, 0, 4);
    }
}
