using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A type of ground, with the sound of steps on it and the colour of the dust that they raise.</summary>
public sealed class Surface
{
    readonly Lazy<SoundClip?> stepSound;

    Surface(string sound, string dust, float depth = 0)
    {
        Depth = depth;
        stepSound = new(() => Resources.Find<SoundClip>(sound));
        DustColour = Colour.Parse(dust);
    }

    public static readonly Surface
        Sand = new("Step/sand", "#FFF3D6"),
        Grass = new("Step/grass", "#E4F5B8"),
        TallGrass = new("Ground/rustle", "#CDE88F"),
        Foam = new("Ground/fizz", "#FFFFFF"),
        Shag = new("Ground/wool", "#FFD9D6"),
        Shred = new("Ground/rustle", "#FFF4DC"),
        Wood = new("Step/wood", "#F0D8B4"),
        Soft = new("Step/soft", "#FFF6E4"),
        Ash = new("Step/ash", "#8A8094"),
        Ice = new("Step/ice", "#E8FBFF"),
        Box = new("Weapon/boxStep", "#F0D8B4"),
        Puddle = new("Step/water", "#C8F6FF"),
        Water = new("Step/water", "#C8F6FF", depth: 0.42f),
        DeepWater = new("Ground/swim", "#C8F6FF", depth: 0.7f);

    public Colour DustColour { get; }

    /// <summary>How deep characters sink in.</summary>
    public float Depth { get; }

    public SoundClip? StepSound => stepSound.Value;

    /// <summary>Returns the surface of a terrain, or null if the terrain leaves the floor as it is.</summary>
    public static Surface? FromTerrain(GridTerrainType terrain) => terrain switch
    {
        GridTerrainType.Water => Water,
        GridTerrainType.WaterDeep => DeepWater,
        GridTerrainType.Ice => Ice,
        GridTerrainType.Oil => Soft,
        GridTerrainType.Grass => TallGrass,
        GridTerrainType.GrassAsh or GridTerrainType.GrassFire => Ash,
        // A character that is over a hole without falling stands on its edge, which sounds like sand.
        GridTerrainType.Fall => Sand,
        _ => null,
    };

    /// <summary>Returns the surface of tall grass, or of other material in which characters can hide.</summary>
    public static Surface FromTallGrass(string model) => model switch
    {
        "foam" => Foam,
        "shag" => Shag,
        "shred" => Shred,
        _ => TallGrass,
    };

    /// <summary>Returns the surface of a floor piece.</summary>
    public static Surface FromFloor(string model) => model.Split('_')[0] switch
    {
        "lawn" => Grass,
        "plank" or "deck" or "parquet" or "tin" => Wood,
        "tile" or "bath" or "mat" or "cloud" or "carpet" or "paper" => Soft,
        _ => Sand,
    };
}
