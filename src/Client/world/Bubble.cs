using Common;
using Engine;

namespace Client;

/// <summary>Floats about until it bursts, or until it has caught somebody. Blows don't hurt it.</summary>
public sealed class Bubble : MyGameObject, IBattleObject, IActionAgentObject
{
    int myVisible;

    public MyBubbleInfo myBubbleInfo;
    public ActionAgent myActionAgent;
    public List<Renderer> myRenderers;
    public Animator? myAnimator;
    public SceneObject? DestroyEffectPrefab;

    public event Action<IBattleObject>? OnHpUpdated;

    public override int myClassId => myBubbleInfo.ClassId;
    public override bool Visible => myVisible == 0;

    public override void DoStart()
    {
        base.DoStart();
        SetScale(((BubbleEntity)myEntity!).Scale);
    }

    public override void DoRemove(bool immediate)
    {
        // The end of what holds somebody shows itself.
        if (Visible && !myActionAgent.IsCurrentActionType(MyActionType.Fall)) TriggerManager.ExecuteTrigger(DestroyEffectPrefab, Obj, Obj);
        SetVisible(false, VisibleFlag.DIE);
        myActionAgent.OnRemove();
        base.DoRemove(immediate);
    }

    public override void SetScale(float scale) => Obj.LocalScale = new(scale);

    /// <param name="value">Whether a reason to hide it is gone, rather than come.</param>
    /// <param name="flag">Reasons out of <see cref="VisibleFlag"/>.</param>
    public void SetVisible(bool value, int flag)
    {
        var before = Visible;
        myVisible = value ? myVisible & ~flag : myVisible | flag;
        if (Visible == before) return;
        foreach (var renderer in myRenderers)
            if (renderer.IsAlive()) renderer.Enabled = Visible;
        FireVisibleUpdated();
    }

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
