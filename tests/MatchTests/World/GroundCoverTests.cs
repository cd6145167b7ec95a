using Client;

namespace MatchTests.World;

public class GroundCoverTests
{
    readonly GroundCover cover = new(4, 3);

    /// <summary>How much ice covers a position; it is visible from 0.5 on. Positions count cells from the first one's centre.</summary>
    float IceAt(float x, float z) => cover.CoverageMap[(int)((x + 1.5f) * 6), (int)((z + 1.5f) * 6)].G / 255f;

    /// <summary>The number of triangles that are drawn.</summary>
    int Triangles => cover.Mesh.Parts.Sum(static part => part.IndexCount) / 3;

    [Fact]
    public void Ice_spreads_from_the_middle_of_its_cell_merges_with_ice_beside_it_and_disappears_completely()
    {
        var bare = Triangles;
        cover.SetCover(1, 1, GroundCoverKind.Ice);
        cover.Step(0.25f);
        Assert.True(IceAt(1, 1) > 0.5f && IceAt(1.4f, 1) < 0.5f, "It hasn't reached the edge.");
        cover.Step(1);
        Assert.True(IceAt(1.4f, 1) > 0.5f && IceAt(1.45f, 1.45f) < 0.5f, "Its corners are round.");
        var alone = IceAt(1.5f, 1);
        cover.SetCover(2, 1, GroundCoverKind.Ice);
        cover.Step(1);
        Assert.True(IceAt(1.5f, 1) > alone + 0.3f, "There is no gap between neighbours.");

        cover.SetCover(1, 1, GroundCoverKind.None);
        cover.SetCover(2, 1, GroundCoverKind.None);
        cover.Step(1);
        Assert.Equal(0, IceAt(1, 1));
        Assert.Equal(bare, Triangles);
    }
}
