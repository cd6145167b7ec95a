using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>The terrain settings of a mode: the grid, and the terrain at the start.</summary>
public class GameGridTerrainInfo
{
    /// <summary>Added to the x and z of a position before these are rounded to a cell.</summary>
    public Vector2 GridPositionOffset;
    /// <summary>Edge length of a cell.</summary>
    public float GridSize = 1;
    public Vector3 LeftBottom, RightTop;
    public List<int> ForbidGrids = [];
    /// <summary>Terrain types, and the ClassId of the terrain that represents each of them.</summary>
    public List<GridTerrainType>? GridTerrainTypes;
    public List<int> GridTerrainTypeIds = [];
    /// <summary>Keys of the cells that have terrain at the start, and the ClassId of the terrain in each of them.</summary>
    public List<int> GridTerrainPoses = [], GridTerrainIds = [];
    public List<int> GridTerrainConfigGrids = [];
    public List<GridTerrainType> GridTerrainConfigTypes = [];
    [JsonIgnore] public Dictionary<GridTerrainType, int> GridTerrainTypeDict = [];

    public virtual void Init() =>
        GridTerrainTypeDict = Pairs.ToDictionary(GridTerrainTypes, GridTerrainTypeIds, "GridTerrainTypes");
}
