using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>The terrain settings of a mode: the grid, and the terrain at the start.</summary>
public class GameGridTerrainInfo
{
    /// <summary>Added to the x and z of a position before they are rounded to a cell.</summary>
    public Vector2 GridPositionOffset;
    /// <summary>Edge length of a cell.</summary>
    public float GridSize = 1;
    public Vector3 LeftBottom, RightTop;
    public List<int> ForbidGrids = [];
    public List<GridTerrainType>? GridTerrainTypes;
    /// <summary>ClassId of the terrain that represents each type in GridTerrainTypes.</summary>
    public List<int> GridTerrainTypeIds = [];
    /// <summary>Keys of the cells that have terrain at the start, and the ClassIds of their terrain.</summary>
    public List<int> GridTerrainPoses = [], GridTerrainIds = [];
    public List<int> GridTerrainConfigGrids = [];
    public List<GridTerrainType> GridTerrainConfigTypes = [];
    [JsonIgnore] public Dictionary<GridTerrainType, int> GridTerrainTypeDict = [];

    public virtual void Init() =>
        GridTerrainTypeDict = Pairs.ToDictionary(GridTerrainTypes, GridTerrainTypeIds, "GridTerrainTypes");
}
