using System.Reflection;
using System.Text;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// The graphics card or software renderer that OpenGL uses, with everything uploaded to it and compiled for it. Main thread only.
/// </summary>
sealed unsafe partial class GraphicsDevice
{
    readonly Dictionary<(string, ShaderFeatures), ShaderProgram> programs = [];
    readonly uint[] boundTextures = new uint[16];
    int activeUnit = -1;

    /// <summary>The vertex array that is bound while a program computes its vertices itself.</summary>
    uint emptyVertexArray;

    public GraphicsDevice(Func<string, nint> findFunction)
    {
        Gl = GL.GetApi(findFunction);
        Name = Gl.GetStringS(StringName.Renderer) ?? "";
        string[] softwareNames = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Basic Render", "Software Render"];
        // A virtual machine's driver may write the name of the renderer outside in capitals.
        IsSoftware = softwareNames.Any(name => Name.Contains(name, StringComparison.OrdinalIgnoreCase));
        TextureAtlas.Reset();
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        // Front faces are clockwise, because the engine's space is left-handed.
        Gl.FrontFace(FrontFaceDirection.CW);
        Gl.DepthFunc(DepthFunction.Lequal);
    }

    public GL Gl { get; }
    public string Name { get; }

    /// <summary>The OpenGL version; 0.0 if it is too old to be queried.</summary>
    public Version Version => new(Gl.GetInteger(GetPName.MajorVersion), Gl.GetInteger(GetPName.MinorVersion));

    /// <summary>
    /// Video memory in megabytes; with software rendering, the machine's memory. 0 if the driver
    /// supports neither of the two ways to query it.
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

    /// <summary>Whether the CPU does the rendering.</summary>
    public bool IsSoftware { get; }

    /// <summary>Draw calls and triangles since the counters were last set to 0.</summary>
    public int DrawCalls, Triangles;

    /// <summary>Returns a program compiled for the given features. Compiles it when it is first needed.</summary>
    /// <param name="source">The file name, followed by the preprocessor symbols that the shader defines, separated by spaces.</param>
    public ShaderProgram GetProgram(string source, ShaderFeatures features)
    {
        if (programs.TryGetValue((source, features), out var known)) return known;
        var (vertex, fragment) = ReadProgram(source, features);
        return programs[(source, features)] = new(Gl, $"{source} ({features})", vertex, fragment);
    }

    /// <summary>Returns the source code of a program's two shaders as the driver compiles it.</summary>
    internal static (string Vertex, string Fragment) ReadProgram(string source, ShaderFeatures features)
    {
        var words = source.Split(' ');
        var header = new StringBuilder("#version 330 core\n");
        foreach (var word in words.Skip(1)) header.Append($"#define {word}\n");
        foreach (var feature in Enum.GetValues<ShaderFeatures>())
            if (feature != 0 && features.HasFlag(feature)) header.Append($"#define {feature.ToString().ToUpperInvariant()}\n");
        var body = ReadSource(words[0]);
        return ($"{header}#define VERTEX\n{body}", $"{header}#define FRAGMENT\n{body}");
    }

    /// <summary>
    /// Compiles a program that may be needed soon. With software rendering each program takes almost a megabyte of memory, and many are
    /// never used. It is therefore deleted again: the driver has cached it on disk and loads it within a millisecond.
    /// </summary>
    public void Precompile(string source, ShaderFeatures features)
    {
        if (programs.ContainsKey((source, features))) return;
        var program = GetProgram(source, features);
        if (!IsSoftware) return;
        programs.Remove((source, features));
        program.Delete();
    }

    static string ReadSource(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name)
            ?? throw new FileNotFoundException($"There is no shader file {name}.");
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

    /// <summary>Binds a texture to a texture unit, after uploading it if it is new or has changed.</summary>
    public void Bind(int unit, ISurface surface) => Bind(unit, GetHandle(surface));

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

    /// <summary>Sets how new colours, which have premultiplied alpha, are combined with the existing ones.</summary>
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

    public void SetEnabled(EnableCap capability, bool on)
    {
        if (on) Gl.Enable(capability);
        else Gl.Disable(capability);
    }

    /// <summary>Draws a range of the bound mesh's triangles.</summary>
    public void DrawIndexed(int first, int count, int instances = 1)
    {
        DrawCalls++;
        Triangles += count / 3 * instances;
        if (instances == 1) Gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * 4));
        else Gl.DrawElementsInstanced(
            PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * 4), (uint)instances);
    }

    /// <summary>Draws a square whose vertices the program computes itself.</summary>
    public void DrawQuad()
    {
        DrawCalls++;
        if (emptyVertexArray == 0) emptyVertexArray = Gl.GenVertexArray();
        Gl.BindVertexArray(emptyVertexArray);
        Gl.DrawArrays(PrimitiveType.TriangleStrip, 0, 4);
    }
}
