using Common;

namespace Client;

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
