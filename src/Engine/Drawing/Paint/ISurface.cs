namespace Engine;

/// <summary>Something that the graphics card keeps a copy of.</summary>
interface ISurface
{
    /// <summary>What the graphics device remembers about its copy.</summary>
    object? GpuCopy { get; set; }
}
