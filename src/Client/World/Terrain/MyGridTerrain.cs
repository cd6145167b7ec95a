using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The object that shows a cell of the terrain.</summary>
/// <remarks>
/// The templates are in Prefabs/GridTerrain and are named after their classes. Only classes with <c>CreateTerrainObject</c> have one.
/// Puddles, ice and ashes merge across cells, so <see cref="PuddleView"/> draws them for all cells together.
/// </remarks>
public abstract class MyGridTerrain : Component, ITerrainObject
{
    /// <summary>Whether the object is destroyed with its cell's terrain. Otherwise it is reused for the next terrain of the cell.</summary>
    public bool CanDestroy = true;

    public virtual GridTerrainInfo? GetInfo() => null;

    public void SetPosition(Vector3 position) => Obj.Position = position;
}

/// <typeparam name="TInfo">The component on the same object that holds the class id of the terrain.</typeparam>
public abstract class MyGridTerrain<TInfo> : MyGridTerrain where TInfo : MyGridTerrainInfo
{
    public TInfo GridTerrainInfo;

    public override GridTerrainInfo? GetInfo() => GridTerrainInfo.GetInfo();
}

public sealed class GridTerrainOil : MyGridTerrain<MyGridTerrainOilInfo>;
public sealed class GridTerrainFire : MyGridTerrain<MyGridTerrainFireInfo>;
public sealed class GridTerrainWater : MyGridTerrain<MyGridTerrainWaterInfo>;
public sealed class GridTerrainIce : MyGridTerrain<MyGridTerrainIceInfo>;
public sealed class GridTerrainGrassFire : MyGridTerrain<MyGridTerrainGrassFireInfo>;
public sealed class GridTerrainGrassAsh : MyGridTerrain<MyGridTerrainGrassAshInfo>;
public sealed class GridTerrainFall : MyGridTerrain<MyGridTerrainFallInfo>;
