namespace Common;

/// <summary>Actions and their entities, in the same order.</summary>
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

/// <summary>The action that a character has started.</summary>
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

/// <summary>The damage of a hit, and the actions that it causes.</summary>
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

/// <summary>The thrown character, its action, and the skill that hits other characters in its path.</summary>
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
