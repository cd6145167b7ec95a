using Common;
using Engine;

namespace Client;

/// <summary>Points to the nearest free star, or else to the nearest enemy who carries stars and isn't hiding.</summary>
public sealed class StarPointerUI : ObjectivePointerUI
{
    /// <summary>Entity classes of stars that lie on the ground.</summary>
    [EntityClass] public List<int> myClassIds = [];

    protected override SceneObject? FindTarget(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamStar game) return null;
        SceneObject? freeStar = null, carrier = null;
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
        {
            if (myClassIds.Contains(obj.myClassId)) freeStar = GetNearer(me, freeStar, obj.Obj);
            if (obj is not MyCharacter toy || !IsReachableEnemy(me, toy)) continue;
            if (game.StarRecorder.GetGameData(toy.myEntity!.Id)?.StarCount > 0) carrier = GetNearer(me, carrier, toy.Obj);
        }
        return freeStar ?? carrier;
    }
}
