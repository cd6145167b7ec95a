using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Specifies how the ground of a scene is divided into cells. Meant for the authors of maps.</summary>
public sealed class MyGameGridTerrainInfo : Component
{
    public GameGridTerrainInfo myInfo = new();

    public GameGridTerrainInfo Info => myInfo;

    GameGridTerrain Terrain => new() { Info = Info };

    public Vector3 Vector2Coordinate(Vector3 vec) => Terrain.Vector2Coordinate(vec);
    public int Coordinate2Grid(Vector3 vec) => GameGridTerrain.Coordinate2Grid(vec);
    public int Vector2Grid(Vector3 vec) => Terrain.Vector2Grid(vec);
    public Vector3 Grid2Coordinate(int grid) => GameGridTerrain.Grid2Coordinate(grid);
    public Vector3 Vector2GridPos(Vector3 vec) => Terrain.Vector2GridPos(vec);
    public Vector3 Grid2Vector(int grid) => Terrain.Grid2Vector(grid);
}
