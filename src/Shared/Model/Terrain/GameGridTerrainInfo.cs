using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>The terrain of a mode: how the ground is cut into cells and what lies on them at the start.</summary>
public class GameGridTerrainInfo
{
    /// <summary>Added to a place's x and z before it is rounded to a cell.</summary>
    public Vector2 GridPositionOffset;
    /// <summary>Edge length of a cell.</summary>
    public float GridSize = 1;
    public Vector3 LeftBottom, RightTop;
    public List<int> ForbidGrids = [];
    /// <summary>The terrain class that stands for each kind, pair by pair.</summary>
    public List<GridTerrainType>? GridTerrainTypes;
    public List<int> GridTerrainTypeIds = [];
    /// <summary>The cells that have a terrain at the start, and its classes, pair by pair.</summary>
    public List<int> GridTerrainPoses = [], GridTerrainIds = [];
    public List<int> GridTerrainConfigGrids = [];
    public List<GridTerrainType> GridTerrainConfigTypes = [];
    [JsonIgnore] public Dictionary<GridTerrainType, int> GridTerrainTypeDict = [];

    public virtual void Init() =>
        GridTerrainTypeDict = Pairs.ToDictionary(GridTerrainTypes, GridTerrainTypeIds, "GridTerrainTypes");
}
