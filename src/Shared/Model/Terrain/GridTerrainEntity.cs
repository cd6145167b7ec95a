namespace Common;

/// <summary>A terrain cell that isn't bare ground.</summary>
public abstract class GridTerrainEntity
{
    public GridTerrainInfo Info;
    /// <summary>Key of the cell.</summary>
    public int Grid;
    public int Id;
    public GameGridTerrain GameGridTerrain;
    /// <summary>The object that displays the cell.</summary>
    public ITerrainObject? GridTerrain;

    /// <summary>Called when the cell has been added to the terrain and has its object.</summary>
    public virtual void Start() { }

    /// <summary>Called when the cell is cleared or gets another terrain.</summary>
    public virtual void OnDestroy() { }
}

public class GridTerrainOilEntity : GridTerrainEntity;
public class GridTerrainFireEntity : GridTerrainEntity;
public class GridTerrainWaterEntity : GridTerrainEntity;
public class GridTerrainIceEntity : GridTerrainEntity;
public class GridTerrainWaterDeepEntity : GridTerrainEntity;
public class GridTerrainFallEntity : GridTerrainEntity;

public class GridTerrainGrassFireEntity : GridTerrainFireEntity
{
    public override void Start() => (GridTerrain as IGrassObject)?.Fire();
}

/// <summary>Burnt grass, which grows back.</summary>
public class GridTerrainGrassAshEntity : GridTerrainEntity
{
    public override void Start()
    {
        if (GridTerrain is not IGrassObject grass) return;
        if (grass.State != GridGrassState.Ash) grass.Fire();
        grass.Grow();
    }
}
