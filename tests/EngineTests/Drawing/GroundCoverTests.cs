using Engine;

namespace EngineTests.Drawing;

public class GroundCoverTests
{
    readonly GroundCover cover = new(4, 3);

    /// <summary>How much a place is covered; from one half on it shows. Places count in cells from the first one's middle.</summary>
    float At(float x, float z) => cover.CoverageMap[(int)((x + 1.5f) * 6), (int)((z + 1.5f) * 6)].G / 255f;

    /// <summary>What is drawn.</summary>
    int Triangles => cover.Mesh.Parts.Sum(static part => part.IndexCount) / 3;

    [Fact]
    public void Ice_spreads_from_the_middle_of_its_cell_flows_together_with_its_like_and_leaves_nothing_behind()
    {
        var bare = Triangles;
        cover.SetCover(1, 1, GroundCoverKind.Ice);
        cover.Step(0.25f);
        Assert.True(At(1, 1) > 0.5f && At(1.4f, 1) < 0.5f, "It hasn't reached the edge.");
        cover.Step(1);
        Assert.True(At(1.4f, 1) > 0.5f && At(1.45f, 1.45f) < 0.5f, "Its corners are round.");
        var alone = At(1.5f, 1);
        cover.SetCover(2, 1, GroundCoverKind.Ice);
        cover.Step(1);
        Assert.True(At(1.5f, 1) > alone + 0.3f, "There is no gap between neighbours.");

        cover.SetCover(1, 1, GroundCoverKind.None);
        cover.SetCover(2, 1, GroundCoverKind.None);
        cover.Step(1);
        Assert.Equal(0, At(1, 1));
        Assert.Equal(bare, Triangles);
    }
}
