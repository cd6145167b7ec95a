using Client;
using Common;

namespace MatchTests.World;

/// <summary>Patches of grass that are objects of the map.</summary>
public class GrassPatchTests : MatchTest
{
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

    static int IdOf(int classId) => Game.EntityDict.Values.First(entity => entity.Info.ClassId == classId).Id;

    /// <summary>What is seen of somebody: nothing, himself, or a ghost in a colour.</summary>
    static object? Look(MyCharacter toy)
    {
        if (!toy.Visible) return null;
        var body = toy.myRenderers.First(renderer => renderer.Obj.FindInParents<MyBody>() != null).Material;
        return body is { ShaderName: "Effect/Rim" } ? body.GetColour("_RimColor") : "himself";
    }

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
    public void Enemies_in_a_patch_are_seen_as_ghosts_as_long_as_one_of_the_own_side_is_in_it()
    {
        var his = Hide(enemy);
        Assert.Equal((null, false), (Look(enemy), pan.Visible));

        var own = Hide(Me);
        Hide(friend);
        Assert.Equal((FadeObject.FriendColor, FadeObject.FriendColor), (Look(Me), Look(friend)));
        Assert.Equal((FadeObject.EnermyColor, true), (Look(enemy), pan.Visible));
        Leave(Me, own);
        Assert.Equal(("himself", FadeObject.EnermyColor), (Look(Me), Look(enemy)));
        // He leaves the match, and the patch with it.
        GameObjectManager.Instance!.DestroyGameObject(friend.myEntity!.Id, immediate: true);
        Run(0.1);
        Assert.Null(Look(enemy));

        Leave(enemy, his);
        Assert.Equal(("himself", true), (Look(enemy), pan.Visible));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_strikes_from_his_hiding_place_shows_his_weapon_alone()
    {
        var his = Hide(enemy);
        var strike = Do(enemy, new SkillActionEntity { SkillId = swing, WeaponId = pan.myEntity!.Id });
        Run(Frame);
        Assert.Equal((null, true), (Look(enemy), pan.Visible));
        Leave(enemy, strike.Cookie);
        Assert.False(pan.Visible);
        // What he lays down is seen again.
        pan.myActionAgent.EndActionByType(MyActionType.WeaponArmed, isBreak: true);
        Assert.True(pan.Visible);
        Leave(enemy, his);
        Assert.Equal("himself", Look(enemy));
    }

    [Fact]
    public void A_mere_watcher_sees_all_who_hide()
    {
        MeManager.Instance.ObserveCharacterId = friend.myEntity!.Id;
        MeManager.Instance.ObserveCharacterEntity = friend.myCharacterEntity;
        Hide(enemy);
        Assert.Equal(FadeObject.EnermyColor, Look(enemy));
    }
}
