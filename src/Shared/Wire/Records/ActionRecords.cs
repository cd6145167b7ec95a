namespace Common;

/// <summary>An entity starts an action.</summary>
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

/// <summary>An entity starts an action that uses a skill.</summary>
public class SkillActionMsg : ActionMsg
{
    public SkillEntity? Skill;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Skill);
    }
}

/// <summary>An entity starts an action that brings another entity into the match.</summary>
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

/// <summary>An action ends.</summary>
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

/// <summary>Several actions of an entity end, in this order.</summary>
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

/// <summary>Several entities start an action; they and their actions stand side by side.</summary>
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

/// <summary>The action button appears, with the text of this key.</summary>
public class ActionBtnMsg : GameMessageData
{
    public string BtnText;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref BtnText);
    }
}
