using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

public class BubbleInfo : EntityInfo
{
    public BubbleInfo() => EntityType = EntityType.Bubble;

    public int HP;
    public float LifeTime;
    public PhyInfo? PhyInfo;
    public int BubbleSkillId, FloatActionId;
    public Vector3 GroundOffset;
    public List<PropType> BattlePropKeys = [];
    [SameLengthAs(nameof(BattlePropKeys))] public List<int> BattlePropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> BattlePropDict = [];

    public override void Init() =>
        BattlePropDict = Pairs.ToDictionary(BattlePropKeys, BattlePropValues, nameof(BattlePropKeys));
}
