using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A grid of all toys. Toys that the player owns come first, then the cheaper ones.</summary>
public sealed class CharacterGrid : Component
{
    public SceneObject myPrefab, myGrid;

    /// <summary>Background colours, which the toys use in turn.</summary>
    public List<Colour> myColourList = [];

    public List<CharacterUnit> myCharacterList { get; } = [];

    protected override void WhenCreated()
    {
        var toys = RewardManager.Instance.GetRewardsByType(RewardType.Character)
            .OrderBy(static id => !MeManager.MainPlayer!.ExistCollection(id))
            .ThenBy(static id => RewardInfo.Find(id)!.Price)
            .ThenBy(static id => GameEntityManager.Instance.GetEntityInfo(id)?.Price);
        foreach (var toy in toys)
        {
            var unit = UIUtils.Instantiate(myPrefab, myGrid).Get<CharacterUnit>()!;
            unit.Init(RewardInfo.Find(toy)!, myColourList[myCharacterList.Count % myColourList.Count]);
            // Lets guide hints find the first two toys by their tags.
            if (myCharacterList.Count < 2) unit.Obj.Tag = $"change_character_{myCharacterList.Count}";
            myCharacterList.Add(unit);
        }
    }
}
