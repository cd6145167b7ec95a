/*
 * Extends the player list with a role name for each team. RefreshName fills both texts at the
 * start, after a swap of roles and after a change of language.
 */
using Common;
using Engine;

namespace Client;

/// <summary>All players, and the roles of both teams.</summary>
public sealed class C4PlayerPanel : ArenaPlayerPanel
{
    public Text mySelfText, myEnermyText;

    public override void Init()
    {
        base.Init();
        var game = (GameTeamC4)MeManager.MainGame!;
        this.Listen(game, nameof(game.OnExchangeRole), RefreshName);
        this.WhenLanguageChanges(RefreshName);
        RefreshName();
    }

    void RefreshName()
    {
        // One role decides both names: if the local team isn't CT, it gets name_t and the
        // opponents get name_ct.
        var isGuard = ((GameTeamC4)MeManager.MainGame!).GetRoleType(MeManager.Faction) == RoleType.CT;
        var (guards, bandits) = (LanguageManager.Instance.GetText("name_ct"), LanguageManager.Instance.GetText("name_t"));
        (mySelfText.Content, myEnermyText.Content) = isGuard ? (guards, bandits) : (bandits, guards);
    }
}
