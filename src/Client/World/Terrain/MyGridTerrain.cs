using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The object that shows a cell of the terrain.</summary>
/// <remarks>
/// The template lies in Prefabs/GridTerrain, named by its class. Only classes with <c>CreateTerrainObject</c> have one: puddles, ice and
/// ashes flow together, so <see cref="PuddleView"/> draws them for all cells at once.
/// </remarks>
public abstract class MyGridTerrain : Component, ITerrainObject
{
    /// <summary>Whether the object goes with its cell. One that stays serves whatever comes to lie there.</summary>
    public bool CanDestroy = true;

    public virtual GridTerrainInfo? GetInfo() => null;

    public void SetPosition(Vector3 position) => Obj.Position = position;
}

/// <typeparam name="TInfo">The component beside it that names the class.</typeparam>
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
