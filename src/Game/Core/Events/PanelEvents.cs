namespace Harbour.Game;

/// <summary>A newcomer's reward was answered.</summary>
[EventDeclare]
public sealed class EventGet66RewardRet : EventBase<EventGet66RewardRet>
{
    public int Id = -1;
    public bool Result;

    public EventGet66RewardRet reset(int id, bool result)
    {
        Id = id;
        Result = result;
        return this;
    }
}

[EventDeclare]
public sealed class EventDialogTalk : EventBase<EventDialogTalk>
{
    public bool mTalking;

    public EventDialogTalk reset(bool talking)
    {
        mTalking = talking;
        return this;
    }
}

[EventDeclare]
public sealed class EventShowCombatTip : EventBase<EventShowCombatTip>
{
    public int mWordsID;

    public EventShowCombatTip reset(int wordsID)
    {
        mWordsID = wordsID;
        return this;
    }
}

[EventDeclare]
public sealed class EventShowCombatPanel : EventBase<EventShowCombatPanel>
{
    public bool mShow;

    public EventShowCombatPanel reset(bool show)
    {
        mShow = show;
        return this;
    }
}

/// <summary>The screen goes dark or clears, at once or over some time.</summary>
[EventDeclare]
public sealed class EventShowBlackPanel : EventBase<EventShowBlackPanel>
{
    public FadeType mFadeType = FadeType.OPEN_IMM;
    public float mFadeTime;

    public enum FadeType { CLOSE_IMM, CLOSE_OUT, OPEN_IN, OPEN_IMM }

    public EventShowBlackPanel reset(FadeType fadeType, float fadeTime)
    {
        mFadeType = fadeType;
        mFadeTime = fadeTime;
        return this;
    }
}

public sealed class Evt_PanelClose(GUIBase guiPanel) : EventArgs
{
    public GUIBase guiPanel = guiPanel;
}

/// <summary>Shows or hides the 3D models that stand in front of panels.</summary>
public sealed class Evt_ShowOrHideModelControl(bool isActive) : EventArgs
{
    public bool IsActive = isActive;
}

public sealed class Evt_LotteryEffectPlayEnd : EventArgs;

/// <summary>Another formation was chosen.</summary>
public sealed class Event_FormationTypeChanged(long typeId) : EventArgs
{
    public long typeId = typeId;
}

/// <summary>The details of a formation are asked for.</summary>
public sealed class Event_ShowFormationDetailInfo(long typeId) : EventArgs
{
    public long typeId = typeId;
}

/// <summary>The details of a formation came up or went.</summary>
public sealed class Event_ShowFormationDetail(bool show) : EventArgs
{
    public bool Show = show;
}

public sealed class Event_SwitchFormation(long typeId) : EventArgs
{
    public long typeId = typeId;
}

/// <summary>The groups of the server list.</summary>
public enum SELECT_SERVER_GROUP_TYPE { Recommended, HaveCharacter, Group }

/// <summary>A group of the server list was chosen.</summary>
public sealed class ClickServerEvent(int group, SELECT_SERVER_GROUP_TYPE type) : EventArgs
{
    public int Group = group;
    public SELECT_SERVER_GROUP_TYPE Type = type;
}
