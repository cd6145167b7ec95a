using Common;
using Engine;

namespace Client;

/// <summary>An object that performs actions and can be hit.</summary>
public class ActionBattleObject : MyGameObject, IAnimatorObject, IBattleObject, IActionAgentObject
{
    const string Damage = "damage", DamageAgain = "damage 0";
    const float FadeSeconds = 0.1f;

    public MyEntityInfo myActionBattleInfo;
    public Animator? myAnimator;
    public ActionAgent myActionAgent;

    public event Action<IBattleObject>? OnHpUpdated { add { } remove { } }

    public override int myClassId => myActionBattleInfo.ClassId;
    public ActionBattleEntity? myActionBattleEntity => myEntity as ActionBattleEntity;

    public MyGameObject GetObject() => this;
    public ActionAgent GetActionAgent() => myActionAgent;
    public Animator? GetAnimator() => myAnimator;
    public int GetFaction() => Const.MonsterFaction;
    public int GetHp() => myActionBattleEntity!.Hp;
    public void SetHp(int hp) => myActionBattleEntity!.Hp = hp;
    public Dictionary<PropType, int> GetBattlePropDict() => myActionBattleEntity!.ActionBattleInfo.PropDict;

    /// <summary>Alternates between two identical animation states, so that each hit starts the animation from its beginning.</summary>
    public void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation)
    {
        if (myAnimator == null || !playDamageAnimation) return;
        var state = myAnimator.GetCurrentState();
        var isHurt = state.Name == Damage;
        // Don't restart an animation that loops or has only just begun.
        var isAlreadyShown = isHurt ? state.Loops : myAnimator.IsFading() && myAnimator.GetNextState().Name == Damage;
        if (!isAlreadyShown) myAnimator.CrossFade(isHurt ? DamageAgain : Damage, FadeSeconds);
    }

    public void HandleActionList(List<ActionEntity?> actionList)
    {
        foreach (var action in actionList.OfType<ActionEntity>()) myActionAgent.DoAction(action);
    }
}
