using Common;
using Engine;

namespace Client;

/// <summary>An object that only one faction can use. Its visible part can be hidden from other factions.</summary>
public abstract class OperateObject : MyGameObject
{
    public bool myHideForFaction = true;
    public SceneObject? myVisibleObj;

    public override void DoStart()
    {
        base.DoStart();
        if (myHideForFaction && myVisibleObj != null) myVisibleObj.Active = MeManager.Faction == ((OperateEntity)myEntity!).Faction;
    }
}

public sealed class OperateSkillObject : OperateObject
{
    public MyOperateSkillInfo myOperateSkillInfo;

    public override int myClassId => myOperateSkillInfo.ClassId;
    public OperateSkillEntity? myStoreEntity => myEntity as OperateSkillEntity;
}
