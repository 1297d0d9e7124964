namespace Harbour.Server;

/// <summary>What is only for some of a guild's members.</summary>
internal enum GuildRight
{
    /// <summary>To be there, to read, to give, to leave.</summary>
    Belong,

    /// <summary>To see who wants to join, and answer them.</summary>
    Admit,

    /// <summary>To change the emblem, the motto, and who may join.</summary>
    Change,

    /// <summary>To remove somebody whose post is lower.</summary>
    Remove,

    /// <summary>
    /// To make a member deputy. The guildmaster names as many as they like; a deputy hands over their own post.
    /// </summary>
    Appoint,

    /// <summary>To make somebody else guildmaster.</summary>
    HandOver,

    /// <summary>To end the guild, once nobody else is in it.</summary>
    Dissolve,
}

/// <summary>The posts in a guild, as the game numbers them, and what each may do.</summary>
internal static class Posts
{
    public const int None = 0, Member = 1, Deputy = 3, Master = 5;

    public static bool May(int post, GuildRight right) => post >= right switch
    {
        GuildRight.Belong => Member,
        GuildRight.Admit or GuildRight.Change or GuildRight.Remove or GuildRight.Appoint => Deputy,
        _ => Master,
    };
}
