using System.Numerics;
using Base;
using Common;
using Engine;

namespace Bench;

/// <summary>The small image of a map, coloured yellow where something has happened and red where the most has.</summary>
sealed class HeatMap
{
    /// <summary>In pixels of the map's image.</summary>
    const int HeatRadius = 9, SymbolSize = 12;

    static readonly Colour lowColour = Colour.Parse("#FFE93C"), highColour = Colour.Parse("#C80000");

    readonly Texture ground;
    readonly float[,] counts;

    public HeatMap(GameMap map, IEnumerable<Vector3> positions)
    {
        ground = Texture.Decode(Host.Current.Content.ReadBytes($"Bundles/Image/Map/{map.Name}")!, map.Name);
        counts = new float[ground.Width, ground.Height];
        var middle = (map.Min + map.Max) / 2;
        foreach (var place in positions)
        {
            var pixel = (place - middle) * SymbolSize / map.Size + new Vector3(ground.Width, 0, ground.Height) / 2;
            if (pixel.X >= 0 && pixel.Z >= 0 && pixel.X < ground.Width && pixel.Z < ground.Height) counts[(int)pixel.X, (int)pixel.Z]++;
        }
    }

    /// <summary>Draws the heat map, twice as large as the map's image.</summary>
    public Texture Draw()
    {
        var warmth = new float[ground.Width * ground.Height];
        for (var i = 0; i < warmth.Length; i++) warmth[i] = WarmthAt(i % ground.Width, i / ground.Width);
        // Use the 99th percentile, so that a single crowded place doesn't make all others look cold.
        var maxWarmth = MathF.Max(float.Epsilon, warmth.Order().ElementAt(warmth.Length * 99 / 100));
        for (var i = 0; i < warmth.Length; i++)
        {
            var heat = MathF.Sqrt(MathF.Min(1, warmth[i] / maxWarmth));
            ground.Pixels[i] = Colour.Lerp(Fade(ground.Pixels[i]), Colour.Lerp(lowColour, highColour, heat), heat * 0.85f);
        }
        return ground.CreateResized(ground.Width * 2, ground.Height * 2);
    }

    float WarmthAt(int x, int y)
    {
        var sum = 0f;
        for (var i = Math.Max(0, x - HeatRadius); i <= Math.Min(ground.Width - 1, x + HeatRadius); i++)
            for (var j = Math.Max(0, y - HeatRadius); j <= Math.Min(ground.Height - 1, y + HeatRadius); j++)
                if (counts[i, j] > 0) sum += counts[i, j] * MathF.Max(0, 1 - Vector2.Distance(new(x, y), new(i, j)) / HeatRadius);
        return sum;
    }

    static Colour Fade(Colour colour)
    {
        var grey = (colour.R + colour.G + colour.B) / 3;
        return Colour.Lerp(Colour.Lerp(colour, new(grey, grey, grey), 0.6f), Colour.White, 0.35f);
    }
}
