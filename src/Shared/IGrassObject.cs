namespace Common;

/// <summary>Grass on a terrain cell. The same object displays the cell while the grass grows, burns, is ash and grows back.</summary>
public interface IGrassObject : ITerrainObject
{
    GridGrassState State { get; }

    /// <summary>Makes the grass transparent.</summary>
    void Fade();

    /// <summary>Makes the grass opaque again.</summary>
    void Show();

    void Fire();

    /// <summary>Lets the grass grow back after a delay.</summary>
    void Grow();
    void GrowImmediately();
}
