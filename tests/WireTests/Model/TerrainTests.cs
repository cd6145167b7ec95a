/*
 * Checks how positions, cell coordinates and integer keys map to each other, and how cells pass
 * from collected to applied. Before Apply, changes gather without touching GridTerrainDict;
 * afterwards UpdateGrid takes effect at once and reports the changed cells through
 * OnGridTerrainUpdated.
 */
using System.Numerics;
using Common;

namespace WireTests.Model;

public class TerrainTests
{
    readonly TestMatch match = new();
    readonly GameGridTerrain terrain = new() { Info = new GameGridTerrainInfo(), GroundHeight = 2 };

    /// <summary>
    /// x takes the upper 16 bits and z the lower. A negative coordinate is stored as 16384 plus its
    /// absolute value: (2, -1) gives 2 * 65536 + 16385 = 147457.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(3, 5, 196613)]
    [InlineData(2, -1, 147457)]
    [InlineData(-1, 2, (16385 << 16) + 2)]
    [InlineData(-16383, 16384, 2147434496)]
    public void Each_cell_has_one_key_which_leads_back_to_its_centre(int x, int z, int key)
    {
        var centre = new Vector3(x, 0, z);
        // The shift stays within half a cell, and the height of 7 has no influence on the key.
        Assert.Equal(key, terrain.Vector2Grid(centre + new Vector3(0.4f, 7, -0.4f)));
        Assert.Equal(centre, terrain.Grid2Vector(key));
        Assert.Equal(centre, terrain.Vector2GridPos(centre));
    }

    /// <summary>
    /// The offset is added before dividing by the size, and halves round away from zero: with size
    /// 2 and offset 1, x = 0 gives (0 + 1) / 2 = 0.5 and so cell 1.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0.49f, 0)]
    [InlineData(1, 0, 0.5f, 1)]
    [InlineData(1, 0, -0.5f, -1)]
    [InlineData(2, 1, 0, 1)]
    [InlineData(2, 1, -1, 0)]
    public void A_position_belongs_to_the_nearest_cell(float size, float offset, float x, int cell)
    {
        terrain.Info = new GameGridTerrainInfo { GridSize = size, GridPositionOffset = new Vector2(offset, 0) };
        Assert.Equal(cell, terrain.Vector2Coordinate(new Vector3(x, 0, 0)).X);
    }

    [Fact]
    public void Cells_are_collected_until_the_terrain_is_applied()
    {
        var updated = new List<int>();
        terrain.OnGridTerrainUpdated += updated.Add;
        terrain.AddGrid(new() { [1] = TestClasses.Water, [2] = TestClasses.Water, [3] = 999 });
        Assert.Throws<ArgumentException>(() => terrain.AddGrid(new() { [1] = TestClasses.Grass }));
        // Replaces the collected Water of cell 1, whereas ClearGrid leaves the collected cell 2 in
        // place: it is Water after Apply.
        terrain.UpdateGrid(1, TestClasses.Grass);
        terrain.ClearGrid(2);
        Assert.Empty(terrain.GridTerrainDict);

        terrain.Apply();
        Assert.Empty(updated);
        Assert.Equal([GridTerrainType.Grass, GridTerrainType.Water, GridTerrainType.None],
            new[] { 1, 2, 3 }.Select(terrain.GetTerrainType));
        // Key 1 is x = 0, z = 1, and the height comes from GroundHeight.
        Assert.Equal(new Vector3(0, 2, 1), match.World.Terrain[1].Position);

        // Class 999 does not exist, so cell 2 ends up without a type and is not reported.
        terrain.UpdateGrid(new Dictionary<int, int> { [1] = TestClasses.Water, [2] = 999 });
        Assert.Equal([1], updated);
        Assert.Equal(GridTerrainType.None, terrain.GetTerrainType(new Vector3(0, 0, 2)));
    }
}
