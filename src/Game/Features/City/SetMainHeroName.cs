using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The names over the player's unit in town: guild and player; and what the player says to everybody.</summary>
public sealed class SetMainHeroName : Component
{
    private const string Template = "Prefab/public/PlayerSocietyName";
    private const string TitleTemplate = "Prefab/public/OtherName";
    private const string Bubble = "Prefab/UIPanel/NpcHeadQipao";
    private const float BubbleSeconds = 8;
    private const float AboveAnchor = 0.1f;
    private const float BubbleBelow = 0.3f;

    /// <summary>Who sits on a mount leans forward.</summary>
    private const float Saddle = 0.2f;

    private const float TitleHeight = 20;
    private const float Brawl = 5;

    /// <summary>From the neck to the place of a name.</summary>
    internal const float AboveNeck = 0.54f;

    public static SetMainHeroName? Instance;

    public SceneObject? objSocietyName;
    public SceneObject? objTitleName;
    public SceneObject? objName;
    public SceneObject? MainHeadQipaoObj;

    /// <summary>Called with what the player says to everybody.</summary>
    public ChatBubbleEvent? OnChatBubble;

    /// <summary>How far the names stand over the head.</summary>
    private float height = AboveAnchor;
    private SceneObject? societyTran;

    /// <summary>One of the screen's buttons stands in the name's place.</summary>
    private bool isCovered;

    public delegate void ChatBubbleEvent(string text);

    /// <summary>On an open map one wants to see whom one strikes, not who one is.</summary>
    private static bool IsFighting => CharacterManager.playerCS.Alive() is { attackTarget: { isDie: false } foe } hero && foe != null
        && Vector3.Distance(foe.Object.Position, hero.Object.Position) < Brawl;

    /// <summary>A newcomer knows who they are, and wears neither title nor flag.</summary>
    private static bool IsUnsaid => GameLibrary.IsMajorScene() && UI_Setting.IsQuiet;

    private static Roledata Role => playerData.GetInstance().selfData;

    /// <summary>Shows the guild's and the player's name anew.</summary>
    public void RefreshSocietyName()
    {
        var guild = SocietyManager.Single().societyName;
        if (objSocietyName == null)
            objSocietyName = CharacterManager.MakeHead(Template, guild.Length > 0 ? guild : Role.playeName);
        if (objSocietyName == null)
            return;
        var text = guild.Length > 0 ? $" [ffc85f]{Label.Escape(guild)}[-]\n" : " ";
        if (Role.playeName.Length > 0)
            text += $"[68c0ffff]{Label.Escape(Role.playeName)}[-]";
        objSocietyName.GetComponent<Label>()!.Text = text;
    }

    /// <summary>Shows the title that the player wears now, if any.</summary>
    public void RefreshTitleName()
    {
        if (Role.playerTitleName.Length == 0)
        {
            if (objTitleName != null)
                objTitleName.Destroy();
            return;
        }

        if (objTitleName == null)
            objTitleName = CharacterManager.MakeHead(TitleTemplate, "Title");
        if (objTitleName == null)
            return;
        objTitleName.GetComponent<Label>()!.Text = $"[2dd740]{Label.Escape(Role.playerTitleName)}[-]";
    }

    public void SetChatBubble(string text)
    {
        if (MainHeadQipaoObj == null)
            MainHeadQipaoObj = CharacterManager.MakeHead(Bubble, "Words");
        if (MainHeadQipaoObj == null)
            return;
        MainHeadQipaoObj.GetComponent<HeadBubble>()!.Say(text);
        ShowNames(false);
        CoroutineUtil.Instance.WaitTime(BubbleSeconds, false, () =>
        {
            if (MainHeadQipaoObj != null)
                MainHeadQipaoObj.Active = false;
            ShowNames(true);
        });
    }

    protected override void OnCreated()
    {
        Instance = this;
        OnChatBubble = SetChatBubble;
        societyTran = Object.Find("SocietyName");
        if (societyTran == null)
            (societyTran, height) = (Object.Find("Headbuff"), AboveNeck);
        RefreshSocietyName();
        RefreshTitleName();
        CallEvery(LookForButtons, HeadName.LookPeriod, HeadName.LookPeriod);
    }

    protected override void OnLateFrame()
    {
        if (societyTran == null)
            return;
        var isRiding = CharacterManager.playerCS.Alive()?.pm is { isRiding: true };
        var top = societyTran.Position + new Vector3(0, isRiding ? height - Saddle : height, 0);
        if (objSocietyName != null)
        {
            objSocietyName.Position = BattleUtil.WorldToScreenPoint(top);
            objSocietyName.Active = !isCovered && !IsUnsaid && !IsFighting && !HeadBubble.Covers(objSocietyName);
            PlaceTitle(objSocietyName);
        }

        if (MainHeadQipaoObj != null)
            MainHeadQipaoObj.Position = BattleUtil.WorldToScreenPoint(top - new Vector3(0, BubbleBelow, 0));
    }

    protected override void OnDestroyed()
    {
        foreach (var head in new[] { objName, MainHeadQipaoObj, objTitleName, objSocietyName })
        {
            if (head != null)
                head.Destroy();
        }
    }

    private void LookForButtons() => isCovered = objSocietyName != null
        && CharacterManager.IsHeadCovered(objSocietyName.Position, 0, objSocietyName.GetComponent<Label>()!.PrintedSize.X / 2 + HeadName.BesideButtons);

    /// <summary>The title stands where the name would, and the name above it.</summary>
    private void PlaceTitle(SceneObject name)
    {
        if (objTitleName == null)
            return;
        objTitleName.Active = name.Active;
        objTitleName.Position = name.Position;
        name.LocalPosition += new Vector3(0, (name.GetComponent<Label>()!.PrintedSize.Y + TitleHeight) / 2, 0);
    }

    private void ShowNames(bool isShown)
    {
        foreach (var head in new[] { objTitleName, objSocietyName, objName })
        {
            if (head != null && head.GetComponent<Label>() is { } label)
                label.Alpha = isShown ? 1 : 0;
        }
    }
}

public sealed partial class Pet_AI
{
    private static partial bool IsUnnamed => GameLibrary.IsMajorScene() && UI_Setting.IsQuiet;
}
