using System.Globalization;

namespace Harbour.Game;

/// <summary>Through which horn a line of the world channel was called.</summary>
public enum UseHorbType { None, Small, Big }

/// <summary>What is written into the player's local files.</summary>
public abstract class SerializeDataBase;

/// <summary>One line of the chat. Its names are also those of the history file.</summary>
public sealed class ChatData : SerializeDataBase
{
    /// <summary>1 for the game's own tips, which have no sender.</summary>
    public int showType;

    // A voice: its file, its seconds, and what was said.
    public string? gvFileId;
    public float gvFileTime;
    public string? gvFileText;
    public bool isPlayed;

    private int vip;

    /// <summary>Who speaks.</summary>
    public long Id { get; set; }

    public string NickName { get; set; } = "";

    /// <summary>Their picture: a hero's look.</summary>
    public long HeadId { get; set; }

    /// <summary>The player's own lines show what they have now.</summary>
    public int Vip
    {
        get => IsLocalPlayer ? vip = playerData.GetInstance().selfData.vip : vip;
        set => vip = value;
    }

    /// <summary>Seconds since 1970.</summary>
    public long SpeakingTime { get; set; }

    public bool IsLocalPlayer => Id == playerData.GetInstance().selfData.playerId;

    /// <summary>The channel, a <see cref="ChatType"/>.</summary>
    public int Type { get; set; }

    /// <summary>As it was written: whoever shows it calls <see cref="ChatText.Plain"/>.</summary>
    public string ChatContent { get; set; } = "";

    /// <summary>A <see cref="ChatContentType"/>.</summary>
    public int ContentType { get; set; }

    /// <summary>The same time on the clock.</summary>
    public string Time { get; set; } = "";

    public long AccountId { get; set; }

    /// <summary>A <see cref="UseHorbType"/>.</summary>
    public int UseHornType { get; set; }

    /// <summary>1: the text is the number of a fight that is shared.</summary>
    public int ShareType { get; set; }

    /// <summary>Sets the time as number and as text.</summary>
    public void SpokenAt(long seconds)
    {
        SpeakingTime = seconds;
        Time = TimeManager.Instance.ConvertIntDateTime(seconds).ToString("HH:mm", CultureInfo.InvariantCulture);
    }
}
