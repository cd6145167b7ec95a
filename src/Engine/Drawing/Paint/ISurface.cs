namespace Engine;

/// <summary>An image that the GPU keeps a copy of.</summary>
interface ISurface
{
    /// <summary>The graphics device's data about the copy; null if there is none.</summary>
    object? GpuCopy { get; set; }
}
