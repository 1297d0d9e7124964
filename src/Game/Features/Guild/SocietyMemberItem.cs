using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A member in the full list. A touch opens their card, with what the player may do about them.</summary>
public sealed class SocietyMemberItem : GUISingleItemList
{
    /// <summary>How bright the words about somebody are who isn't there.</summary>
    private const float Dimmed = 0.65f;

    private const int Power = 100704, OfWeek = 102161, InTotal = 102162, Online = 101220;

    /// <summary>What each position may do on the card: hand the guild over, give a post, remove.</summary>
    private static readonly Dictionary<SocietyStatus, int[]> Rights = new()
    {
        [SocietyStatus.President] = [1, 1, 1], [SocietyStatus.VicePresident] = [0, 1, 1], [SocietyStatus.Member] = [0, 0, 0],
    };

    public SocietyMemberData? memberData;

    /// <summary>`contributionValue` tells the power.</summary>
    public GUISingleLabel memberName, contributionValue, weekContributionValue, All, societyStatus, memberLevel, state;

    public GUISingleSprite icon;

    public override void Info(object? obj) => memberData = obj as SocietyMemberData;

    /// <summary>Shows a member's head; grey while they are away.</summary>
    internal static void ShowHead(GUISingleSprite icon, SocietyMemberData member, bool isGrey)
    {
        (icon.Sprite.Atlas, icon.spriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), member.memberIcon);
        icon.Sprite.Grey = isGrey;
    }

    protected override void ShowHandler()
    {
        if (memberData is not { } member)
            return;
        ShowHead(icon, member, !member.state);
        memberName.text = ChatText.Name(member.memberName);
        memberLevel.text = $"{member.level}";
        societyStatus.text = SocietyTexts.PostName(member.societyStatus);
        contributionValue.text = $"{TI18N.GetLang(Power)}{SocietyTexts.Count(member.power)}";
        weekContributionValue.text = TI18N.GetLang(OfWeek) + SocietyTexts.Count(member.weekContributionValue);
        All.text = TI18N.GetLang(InTotal) + SocietyTexts.Count(member.contributionValue);
        state.text = member.state ? $"[2dd740]{TI18N.GetLang(Online)}[-]"
            : SocietyTexts.ReturnTime(Auxiliary.GetNowTime() - member.logout);
        if (A_Sprite != null)
            A_Sprite.Enabled = member.index % 2 != 0;
        foreach (var label in (ReadOnlySpan<GUISingleLabel>)[memberName, contributionValue, weekContributionValue, All,
            societyStatus, memberLevel, state])
            label.Label!.Alpha = member.state ? 1 : Dimmed;
    }

    protected override void OnComponentClick()
    {
        base.OnComponentClick();
        if (memberData is not { } member || !Rights.TryGetValue(SocietyManager.Single().societyStatus, out var rights))
            return;
        Control.ShowGUI(UIPanelID.FriendItemInfoTips, [member.playerId, rights, member, true]);
    }
}

/// <summary>A member on the guild's first page.</summary>
public sealed class MemberIconItem : GUISingleItemList
{
    private const int Power = 100704, Yourself = 101215;

    /// <summary>What each position may do: write, make friends, spar, hand the guild over, give a post, remove.</summary>
    private static readonly Dictionary<SocietyStatus, int[]> Rights = new()
    {
        [SocietyStatus.President] = [0, 1, 1, 0, 1, 1], [SocietyStatus.VicePresident] = [0, 1, 1, 0, 0, 1],
        [SocietyStatus.Member] = [0, 1, 1, 0, 0, 0],
    };

    public SocietyMemberData? memberData;
    public GUISingleLabel memberName, societyStatus, memberLevel, Atk;
    public GUISingleSprite icon;

    public override void Info(object? obj) => memberData = obj as SocietyMemberData;

    protected override void ShowHandler()
    {
        if (memberData is not { } member)
            return;
        SocietyMemberItem.ShowHead(icon, member, false);
        memberName.text = ChatText.Name(member.memberName);
        memberLevel.text = $"{member.level}";
        societyStatus.text = SocietyTexts.PostName(member.societyStatus);
        Atk.text = $"{TI18N.GetLang(Power)}{SocietyTexts.Count(member.power)}";
        Object.Find("bg")!.Active = member.index % 2 != 0;
    }

    /// <summary>Nobody removes or promotes those who stand as high.</summary>
    private static int[] Over(SocietyMemberData member, int[] rights) =>
        member.societyStatus < SocietyManager.Single().societyStatus ? rights : [.. rights[..4], 0, 0];

    protected override void OnComponentClick()
    {
        base.OnComponentClick();
        if (memberData is not { } member)
            return;
        if (member.playerId == playerData.GetInstance().selfData.playerId)
            Control.Tip(Yourself);
        else if (Rights.TryGetValue(SocietyManager.Single().societyStatus, out var rights))
            Control.ShowGUI(UIPanelID.UISocietyInteractionPort, [Over(member, rights), member]);
    }
}
