using System.Collections;
using Engine;

namespace Client;

/// <summary>
/// Shows an effect over the player's character after a knock-out: for revenge, a big opponent or a streak. If several coincide, only the
/// rarest is shown.
/// </summary>
public sealed class AttachBattleEffectUI : AttachToCharacterUI
{
    SceneObject? myEffect;
    int myKillCount, Priority;
    bool myShowing;

    public SceneObject RevengeEffect, KillBigEffect;
    public ParticleNumberSetter KillCountEffect;

    /// <summary>In seconds.</summary>
    public float myShowDelay = 0.3f, myHideDelay = 1.5f;

    /// <summary>Longest expected streak. The priority of a streak is its length; big opponents and revenge have higher ones.</summary>
    public int MaxKillCount = 100;

    public override void Init(MyCharacter character)
    {
        base.Init(character);
        this.Listen(character, nameof(character.OnDie), Died);
        this.Listen(character, nameof(character.OnRelive), Respawned);
        if (BattleMsgManager.Instance is { } manager) this.Listen(manager, nameof(manager.OnShowBattleEffect), ShowBattleEffect);
    }

    /// <summary>A knocked-out character's body lies beside the object's position, so the element follows the body instead.</summary>
    void Died(MyCharacter character, MyGameObject? killer)
    {
        myAttach.myAttachAABB = true;
        myAttach.myAttachRenderer = character.myRenderers.FirstOrDefault();
    }

    void Respawned(MyCharacter character) => myAttach.myAttachAABB = false;

    void ShowBattleEffect(bool revenge, bool killBig, int killCount)
    {
        if (!this.IsEnabledInTree()) return;
        var (effect, rank) = (revenge, killBig) switch
        {
            (true, _) => (RevengeEffect, MaxKillCount + 2),
            (_, true) => (KillBigEffect, MaxKillCount + 1),
            _ => (KillCountEffect.Obj, killCount),
        };
        if (rank > Priority || revenge)
        {
            (myEffect, Priority) = (effect, rank);
            if (effect == KillCountEffect.Obj) myKillCount = killCount;
        }
        if (myShowing) return;
        myShowing = true;
        Run(Show());
    }

    IEnumerator Show()
    {
        yield return Wait.Seconds(myShowDelay);
        while (Priority >= 1)
        {
            if (Priority <= MaxKillCount) KillCountEffect.Set(myKillCount);
            myEffect!.Active = true;
            Priority = 0;
            yield return Wait.Seconds(myHideDelay);
            HideAll();
        }
        myShowing = false;
    }

    void HideAll()
    {
        KillCountEffect.Set(0);
        RevengeEffect.Active = KillBigEffect.Active = KillCountEffect.Obj.Active = false;
    }

    /// <summary>Resets the state, because disabling stops the routine and later effects would otherwise never be shown.</summary>
    protected override void WhenDisabled()
    {
        HideAll();
        myShowing = false;
        Priority = 0;
    }
}
