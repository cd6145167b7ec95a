using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows the oil, ice, spilt water and ashes that lie on the cells of the match's terrain; of a map without a match, those that are drawn there.
/// It looks at each cell again and again, so whoever changes the terrain needn't tell.
/// </summary>
public sealed class PuddleView : Component
{
    /// <summary>So many frames pass until it has looked at all rows: maps can be large.</summary>
    const int Rounds = 4;

    /// <summary>Above the floors.</summary>
    const float Height = 0.006f;

    GameMap map;
    GroundCover cover;
    MeshRenderer renderer;

    public void Show(GameMap map)
    {
        this.map = map;
        cover = new(map.Width, map.Depth);
        Obj.LocalPosition = new(map.Min.X, Height, map.Min.Z);
        renderer = Obj.Add<MeshRenderer>();
        var material = new Material("Game/Puddles") { MainTexture = cover.Picture };
        material.SetVector("_MapRect", cover.RectAt(Obj.Position.X, Obj.Position.Z));
        // Before all else that one can see through.
        (renderer.Mesh, renderer.SharedMaterials, renderer.SortingOrder, renderer.CastsShadow) = (cover.Mesh, [material], -100, false);
        for (var row = 0; row < Rounds; row++) Lay(row);
        cover.Step(1);
    }

    protected override void EachFrame()
    {
        Lay((int)(Time.Frame % Rounds));
        cover.Step(Time.Delta);
    }

    void Lay(int firstRow)
    {
        var terrain = MeManager.MainGame is { Applyed: true, GridTerrain: { } applied } ? applied : null;
        for (var z = firstRow; z < map.Depth; z += Rounds)
            for (var x = 0; x < map.Width; x++)
            {
                var sign = map[map.MinX + x, map.MinZ + z];
                var type = terrain != null ? terrain.GetTerrainType(new Vector3(map.MinX + x, 0, map.MinZ + z))
                    : GridTerrainManager.Instance.GetGridTerrainInfo(sign?.Terrain ?? 0)?.Type ?? GridTerrainType.None;
                cover.Lay(x, z, type switch
                {
                    GridTerrainType.Oil => Cover.Oil,
                    GridTerrainType.Ice => Cover.Ice,
                    // Ponds are part of the sea.
                    GridTerrainType.Water when sign is not { Ground: [] } => Cover.Water,
                    GridTerrainType.Fire or GridTerrainType.GrassFire or GridTerrainType.GrassAsh => Cover.Ashes,
                    _ => Cover.None,
                });
            }
    }
}
