namespace Common;

/// <summary>Sent when an entity starts an action.</summary>
public class ActionMsg : GameMessageData
{
    public int EntityId;
    public ActionEntity? Action;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Record(ref Action);
    }
}

/// <summary>Sent when an entity starts an action that uses a skill.</summary>
public class SkillActionMsg : ActionMsg
{
    public SkillEntity? Skill;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Skill);
    }
}

/// <summary>Sent when an entity starts an action that adds another entity to the match.</summary>
public class ActionWithEntityMsg : GameMessageData
{
    public int EntityId;
    public ActionEntity? Action;
    public GameEntity? Entity;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Record(ref Action);
        w.Record(ref Entity);
    }
}

public class ActionEndMsg : GameMessageData
{
    public int EntityId;
    public ActionEndInfo? EndInfo;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Record(ref EndInfo);
    }
}

/// <summary>Sent when several actions of an entity end, in the order of the list.</summary>
public class ActionEndListMsg : GameMessageData
{
    public List<ActionEndInfo?> EndInfoList = [];
    public int EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref EndInfoList, Codecs.Record);
        w.Int32(ref EntityId);
    }
}

/// <summary>Sent when several actions start together. Each action is at the same index as its entity.</summary>
public class ActionListMsg : GameMessageData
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

/// <summary>Sent to show the action button. Its text is a translation key.</summary>
public class ActionBtnMsg : GameMessageData
{
    public string BtnText;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref BtnText);
    }
}
