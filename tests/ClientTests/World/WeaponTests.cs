/*
 * Checks that a weapon lying in the scene is silent at the start of a match and plays its sound
 * once its action ends.
 */
using Client;
using Engine;

namespace ClientTests.World;

public class WeaponTests : MatchTest
{
    [Fact]
    public void A_weapon_is_heard_when_it_falls_down_and_not_when_the_match_begins()
    {
        new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110 }], Things = [new() { ClassId = 301, Pos = new(1, 0, 0) }] }.Enter();
        Scenes.Load("Match");
        Run(0.1);
        var pan = GameObjectManager.Instance!.myObjectList.OfType<Weapon>().Single(weapon => weapon.myClassId == 301);
        var sound = pan.Obj.Get<AudioSource>()!;
        Assert.False(sound.IsPlaying);
        // Ending the action by hand stands for the fall, without waiting for one.
        pan.myActionAgent.FireActionEnd(null, false);
        Run(2 * Frame);
        Assert.True(sound.IsPlaying);
        Assert.Empty(Errors);
    }
}
