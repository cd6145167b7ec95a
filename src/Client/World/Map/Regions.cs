using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>A region of the map. The client only shows where it is, and the server controls its effects.</summary>
public abstract class RegionObject : MyGameObject
{
    public MyEntityInfo myRegionInfo;

    public override int myClassId => myRegionInfo.ClassId;
}

public sealed class C4RegionObject : RegionObject;
public sealed class DriftingRegionObject : RegionObject;

/// <summary>All classes share one template, so the class id comes from the entity.</summary>
public sealed class MonsterSpawnObject : RegionObject
{
    public override int myClassId => myEntity?.Info.ClassId ?? base.myClassId;
}

public sealed class Portal : RegionObject;

/// <summary>The exit of the practice room.</summary>
public sealed class Exit : RegionObject;

/// <summary>A region that shrinks step by step.</summary>
public sealed class ReduceRegionObject : RegionObject
{
    public float Scale { get; private set; } = 1;

    public override void DoStart()
    {
        base.DoStart();
        Run(Reduce());
    }

    IEnumerator Reduce()
    {
        var entity = (ReduceRegionEntity)myEntity!;
        var info = entity.ReduceRegionInfo;
        while (true)
        {
            Scale = entity.CurrentScale;
            Obj.LocalScale = new(Scale, 1, Scale);
            if (Scale <= info.MinScale) yield break;
            yield return Wait.Seconds(info.ReduceTick);
        }
    }
}

/// <summary>A patch on the floor, such as foam, that affects all characters standing in it. It belongs to no player.</summary>
public sealed class MatterRegion : MyGameObject, IBattleObject, IActionAgentObject
{
    public MyMatterRegionInfo myMatterRegionInfo;
    public ActionAgent myActionAgent;

    public event Action<IBattleObject>? OnHpUpdated { add { } remove { } }

    public override int myClassId => myMatterRegionInfo.ClassId;
    public MatterRegionEntity? myMatterRegionEntity => myEntity as MatterRegionEntity;

    public override void DoStart()
    {
        base.DoStart();
        UpdateScale();
    }

    public void UpdateScale() => Obj.LocalScale = new(myMatterRegionEntity!.Scale);

    public MyGameObject GetObject() => this;
    public ActionAgent GetActionAgent() => myActionAgent;
    public int GetFaction() => Const.WEAPON_FACTION;
    public int GetHp() => 0;
    public void HandleActionList(List<ActionEntity?> actionList) { }
}
