/*
 * Checks who can be seen in a patch of grass and how, depending on who else hides there. The
 * constructor sets up the player, a friend and an armed enemy with one patch; the tests start and
 * end hiding actions by their cookies and read the result from visibility and materials. A short
 * run follows each change before the appearance is checked.
 */
using Client;
using Common;

namespace MatchTests.World;

/// <summary>Patches of grass that are objects of the map.</summary>
public class GrassPatchTests : MatchTest
{
    /// <summary>
    /// The sample's toys keep their order: 0 is the player, 1 the friend, and 2 the enemy with
    /// Faction 1.
    /// </summary>
    readonly MyCharacter friend, enemy;
    readonly Weapon pan;
    readonly int patch, swing;

    public GrassPatchTests()
    {
        EnterSample(new SampleMatch
        {
            Mode = 10,
            Toys = [new() { ClassId = 110 }, new() { ClassId = 110 }, new() { ClassId = 130, Faction = 1, Weapon = 301 }],
            Things = [new() { ClassId = 745 }, new() { ClassId = 13010 }],
        }, 0.1);
        (friend, enemy) = (Toy(1), Toy(2));
        pan = enemy.myEquipAgent.myWeapon!;
        (patch, swing) = (IdOf(745), IdOf(13010));
    }

    /// <summary>
    /// Takes the first entity of the class, which is enough because the sample holds one of each
    /// class looked up.
    /// </summary>
    static int IdOf(int classId) => Game.EntityDict.Values.First(entity => entity.Info.ClassId == classId).Id;

    /// <summary>How a toy looks to the player: null if invisible, "normal" if it looks as usual, or the colour of its ghost.</summary>
    static object? AppearanceOf(MyCharacter toy)
    {
        if (!toy.Visible) return null;
        // A toy has other renderers as well, so the one under a MyBody is picked.
        var body = toy.myRenderers.First(renderer => renderer.Obj.FindInParents<MyBody>() != null).Material;
        return body is { ShaderName: "Effect/Rim" } ? body.GetColour("_RimColor") : "normal";
    }

    /// <summary>
    /// Returns the cookie, which Leave needs to end this very action.
    /// </summary>
    int Hide(MyCharacter toy)
    {
        var hiding = Do(toy, new GrassHideActionEntity { GrassId = patch });
        Run(0.1);
        return hiding.Cookie;
    }

    void Leave(MyCharacter toy, int cookie)
    {
        toy.myActionAgent.EndActionByCookie(cookie);
        Run(0.1);
    }

    [Fact]
    public void Enemies_in_a_patch_are_seen_as_ghosts_while_someone_of_the_players_side_is_in_it()
    {
        var enemyCookie = Hide(enemy);
        Assert.Equal((null, false), (AppearanceOf(enemy), pan.Visible));

        // Once the player is inside, the enemy and his weapon appear, though nothing about the
        // enemy's own action has changed.
        var ownCookie = Hide(Me);
        Hide(friend);
        Assert.Equal((FadeObject.FriendColor, FadeObject.FriendColor), (AppearanceOf(Me), AppearanceOf(friend)));
        Assert.Equal((FadeObject.EnermyColor, true), (AppearanceOf(enemy), pan.Visible));
        Leave(Me, ownCookie);
        // The friend is still in the patch, so the enemy stays a ghost although the player has
        // left.
        Assert.Equal(("normal", FadeObject.EnermyColor), (AppearanceOf(Me), AppearanceOf(enemy)));
        // The friend leaves the match and with it the patch.
        GameObjectManager.Instance!.DestroyGameObject(friend.myEntity!.Id, immediate: true);
        Run(0.1);
        Assert.Null(AppearanceOf(enemy));

        Leave(enemy, enemyCookie);
        Assert.Equal(("normal", true), (AppearanceOf(enemy), pan.Visible));
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_attack_from_a_hiding_place_shows_only_the_weapon()
    {
        var enemyCookie = Hide(enemy);
        var strike = Do(enemy, new SkillActionEntity { SkillId = swing, WeaponId = pan.myEntity!.Id });
        Run(Frame);
        Assert.Equal((null, true), (AppearanceOf(enemy), pan.Visible));
        // Leave ends any action by its cookie, here the strike. The enemy is still hiding, so his
        // weapon disappears again.
        Leave(enemy, strike.Cookie);
        Assert.False(pan.Visible);
        // A weapon that is laid down is visible again.
        pan.myActionAgent.EndActionByType(MyActionType.WeaponArmed, isBreak: true);
        Assert.True(pan.Visible);
        Leave(enemy, enemyCookie);
        Assert.Equal("normal", AppearanceOf(enemy));
    }

    [Fact]
    public void A_spectator_sees_everyone_who_hides()
    {
        // The player observes the friend, who isn't in the patch, and sees the hidden enemy all
        // the same.
        MeManager.Instance.ObserveCharacterId = friend.myEntity!.Id;
        MeManager.Instance.ObserveCharacterEntity = friend.myCharacterEntity;
        Hide(enemy);
        Assert.Equal(FadeObject.EnermyColor, AppearanceOf(enemy));
    }
}
