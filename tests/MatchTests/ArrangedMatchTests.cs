using Base;
using Client;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>Scripted matches, which tools use to show fights.</summary>
public class ArrangedMatchTests
{
    static GamePlayerInfo Tom => new() { PlayerId = -1, Name = "Tom", CharacterClassId = 130, Faction = 1 };

    [Fact]
    public void Toys_in_a_scripted_match_fight_as_in_any_other()
    {
        using var game = new RunningGame();
        game.LogIn();
        var match = game.Server.StartScriptedMatch(10, MeManager.MainPlayer!.Id);
        var me = match.AddToy(new GamePlayerInfo { CharacterClassId = 110 }, new(3, 0, 0), Space.Rotation(0, 90, 0));
        var other = match.AddToy(Tom, new(4, 0, 0), Space.Rotation(0, 270, 0));
        match.Equip(me, 301);
        match.InvitePlayer();
        game.Until(() => MeManager.MainGame is { Applyed: true }, "The match");
        Assert.Equal(301, MeManager.MainGame!.GetEntity(MeManager.MainCharacterEntity!.Weapon)!.Info.ClassId);

        match.Press(0.5f, me, ToyButton.Attack, null);
        game.Run(2);
        Assert.InRange(MeManager.MainGame.Find<CharacterEntity>(other.Id)!.Hp, 1, CharacterEntity.FullHp - 1);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Players_with_a_reserved_seat_choose_their_toys_before_the_match_begins()
    {
        using var game = new RunningGame();
        game.LogIn();
        var match = game.Server.StartScriptedMatch(15, MeManager.MainPlayer!.Id);
        match.ReserveSeat(new GamePlayerInfo { CharacterClassId = 110 });
        match.ReserveSeat(new GamePlayerInfo { PlayerId = -1, Name = "Momo", CharacterClassId = 130, Faction = 1 });
        match.InvitePlayer();
        game.Until(() => MeManager.MainGame is { Applyed: true }, "The match");
        Assert.Equal((false, null, "Momo"), (match.Game.Started, MeManager.MainCharacterEntity, MeManager.MainGame!.Players[-1].Name));
        game.Until(() => match.Game.Started && MeManager.MainCharacterEntity != null, "The first round");
        Assert.Contains(match.Game.EntityDict.Values, entity => entity is CharacterEntity { Name: "Momo" });
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_players_control_settings_apply_in_a_match()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        var settings = MySettingManager.Instance;
        (settings.AutoSwitch, settings.ThrowBtnEnable) = (true, false);

        var match = game.Server.StartScriptedMatch(10, MeManager.MainPlayer!.Id);
        var me = match.AddToy(new GamePlayerInfo { CharacterClassId = 110 }, new(3, 0, 2), Space.Rotation(0, 90, 0));
        match.Equip(me, 301);
        match.Add(302, me.Pos, me.Rot);
        match.InvitePlayer();
        game.Until(() => MeManager.MainCharacter?.myEquipAgent.mySpareWeapon != null, "The second weapon");
        Assert.False(SkillPanel.Instance!.myBtnA.Obj.Active);

        // The key still works without the button, and shows how far the weapon will fly.
        RunningGame.Press(Key.J, true);
        game.Run(0.3);
        Assert.NotNull(Scenes.Find<SkillIndicate>());
        RunningGame.Press(Key.J, false);
        game.Run(2);
        Assert.Equal(302, MeManager.MainCharacter!.myEquipAgent.myWeapon?.myClassId);
        settings.ThrowBtnEnable = true;
        Assert.True(SkillPanel.Instance.myBtnA.Obj.Active);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_trick_button_appears_when_a_hit_fills_the_gauge()
    {
        using var game = new RunningGame();
        game.LogIn();
        var match = game.Server.StartScriptedMatch(10, MeManager.MainPlayer!.Id);
        var me = match.AddToy(new GamePlayerInfo { CharacterClassId = 110 }, new(3, 0, 0), Space.Rotation(0, 90, 0));
        match.AddToy(Tom, new(3.8f, 0, 0), Space.Rotation(0, 270, 0));
        me.Anger = me.GetProp(PropType.MaxAnger) - 10;
        match.InvitePlayer();
        game.Until(() => MeManager.MainGame is { Applyed: true }, "The match");
        game.Run(0.5);
        // New players have no trick yet, so its whole panel is hidden. Only the button's own Active flag is checked.
        var button = SkillPanel.Instance!.myCharacterSkillBtn.mySkillBtn;
        Assert.False(button.Obj.Active);
        match.Press(0.1f, me, ToyButton.Attack, null);
        game.Run(1);
        Assert.True(button.Obj.Active);
        Assert.Empty(game.Errors);
    }
}
