namespace Common;

/// <summary>Actions and the entities they belong to, side by side.</summary>
public class ActionListResponse : GameResponseData
{
    public List<int> EntityIdList = [];
    public List<ActionEntity?> ActionList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref EntityIdList, Codecs.Int32);
        w.List(ref ActionList, Codecs.Record);
    }
}

/// <summary>An action that a character started.</summary>
public class CharacterActionResponse : GameResponseData
{
    public int CharacterId;
    public ActionEntity? Action;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Record(ref Action);
    }
}

/// <summary>The damage of a hit and the actions it caused.</summary>
public class HitResponse : GameResponseData
{
    public int DamageValue;
    public List<ActionEntity?> ActionList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref DamageValue);
        w.List(ref ActionList, Codecs.Record);
    }
}

/// <summary>The thrown character, its action and the skill that hits others on the way.</summary>
public class ThrowCharacterResponse : GameResponseData
{
    public int CharacterId;
    public ActionEntity? Action;
    public SkillEntity? Skill;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Record(ref Action);
        w.Record(ref Skill);
    }
}
