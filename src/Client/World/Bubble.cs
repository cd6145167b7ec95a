using Common;
using Engine;

namespace Client;

/// <summary>A bubble that floats around until it bursts or has caught a character. Attacks don't damage it.</summary>
public sealed class Bubble : HideableObject, IBattleObject, IActionAgentObject
{
    public MyBubbleInfo myBubbleInfo;
    public ActionAgent myActionAgent;
    public Animator? myAnimator;
    public SceneObject? DestroyEffectPrefab;

    public event Action<IBattleObject>? OnHpUpdated;

    public override int myClassId => myBubbleInfo.ClassId;

    public override void DoStart()
    {
        base.DoStart();
        SetScale(((BubbleEntity)myEntity!).Scale);
    }

    public override void DoRemove(bool immediate)
    {
        // An invisible bubble needs no effect: it holds a character, whose status shows how it bursts.
        if (Visible && !myActionAgent.IsCurrentActionType(MyActionType.Fall)) TriggerManager.Play(DestroyEffectPrefab, Obj);
        SetVisible(false, VisibleFlag.DIE);
        myActionAgent.OnRemove();
        base.DoRemove(immediate);
    }

    public override void SetScale(float scale) => Obj.LocalScale = new(scale);

    public void DoFloatAnimation() => myAnimator?.CrossFade("float", 0);

    public ActionAgent GetActionAgent() => myActionAgent;
    public MyGameObject GetObject() => this;
    public int GetFaction() => Const.WEAPON_FACTION;
    public int GetHp() => 100;
    public void FireHpUpdated() => OnHpUpdated?.Invoke(this);

    public void HandleActionList(List<ActionEntity?> actionList)
    {
        foreach (var action in actionList) myActionAgent.DoAction(action);
    }
}
