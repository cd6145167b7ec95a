using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Points to the nearest enemy who is out of sight but on the mini map, so that nobody has to look for the fight.</summary>
[LateOrder(61)]
public sealed class NearestFoeUI : GameUIBase
{
    public ScreenSideUI mySideUI;

    protected override void EachFrame() => mySideUI.myFollow = MeManager.MainCharacter is { myActionAgent.IsCurrentDie: false } me ? Nearest(me.Obj.Position) : null;

    static SceneObject? Nearest(Vector3 place)
    {
        var (nearest, least) = ((SceneObject?)null, float.MaxValue);
        if (MyGame.Instance is not { } game) return null;
        foreach (var foe in game.myEnemyCharacters)
        {
            if (foe.MyCharacter is not { myActionAgent.IsCurrentDie: false } toy || !game.MiniMapCanShow(foe)) continue;
            var distance = Vector3.DistanceSquared(place, toy.Obj.Position);
            if (distance < least) (nearest, least) = (toy.Obj, distance);
        }
        return nearest;
    }
}
