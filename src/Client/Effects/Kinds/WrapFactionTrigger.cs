using Engine;

namespace Client;

/// <summary>Starts one effect for the player's own faction and another one for all others.</summary>
public sealed class WrapFactionTrigger : WrapperTrigger
{
    public SceneObject? myMeTrigger, myEnemyTrigger;
    public FactionSourceType myFactionSource;

    protected override void WhenStarted()
    {
        // A held weapon belongs to its holder's faction.
        var holder = mySourceCharacter ?? mySource.Get<Weapon>()?.myOwner;
        var faction = myFactionSource == FactionSourceType.SourceCharacter
            ? holder?.GetFaction()
            : myParentSkill?.mySourceBattleObject?.GetFaction();
        if (faction != null)
        {
            Loop.Log.Info($"{nameof(WrapFactionTrigger)}{(int)myFactionSource + 1}, faction:{faction}");
            Start(faction == MeManager.Faction ? myMeTrigger : myEnemyTrigger, mySource, myTarget);
        }
        EndAndDestroy();
    }
}
