using Common;
using Engine;

namespace Client;

/// <summary>The health of an object that decides the match, wherever it is. Hidden while there is no such object.</summary>
public sealed class ObjectiveHealthUI : GameUIBase
{
    [EntityClass] public List<int> myClassIds = [];

    public SceneObject myPlate;
    public Slider mySlider;

    protected override void EachFrame()
    {
        var objective = FindObjective();
        myPlate.Active = objective != null;
        if (objective != null) mySlider.Value = Formula.Int2Float(objective.GetHp());
    }

    IBattleObject? FindObjective()
    {
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
            if (obj is IBattleObject objective && myClassIds.Contains(obj.myClassId)) return objective;
        return null;
    }
}
