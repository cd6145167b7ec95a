namespace Client;

/// <summary>Provides the second participant of a skill, such as the character that is thrown.</summary>
public sealed class SPAssistant : SkillPart
{
    MyGameObject? _myObj;
    bool myObjInited;

    /// <summary>Searched for only once, so a participant that appears later is never found.</summary>
    public MyGameObject? myObj
    {
        get
        {
            if (!myObjInited) _myObj = GameObjectManager.Instance?.GetObject(myEntity?.AssistantId ?? 0);
            myObjInited = true;
            return _myObj;
        }
    }
}
