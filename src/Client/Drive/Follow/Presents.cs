using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Takes whatever is given away: goes where a red dot shines, presses what can be claimed, and opens what lies in the bag.</summary>
internal sealed class Presents(Driver driver, Follower follower) : Errand(driver, follower)
{
    /// <summary>What leads to presents.</summary>
    private static readonly string[] Doors =
    [
        "Ways/WelfareBtn",
        "Ways/Activity66Btn",
        "Ways/CarnivalBtn",
        "Ways/OnlineRewardBtn",
        "Ways/VipBtn",
        "Ways/SovereignWelfareBtn",
        "Drawer/UnlockNoticeBtn",
        "UIRole/RoleIconBorder",
        "Ways/TaskBtn",
        "Ways/AchieIcon",
        "Ways/MailBtn",
        "Ways/FriendBtn",
        "UISetting/EctypeBtn",
    ];

    /// <summary>Buttons that give something.</summary>
    private static readonly string[] Claims =
    [
        "ClaimAllBtn",
        "GetBtn",
        "CanGetBtn",
        "EatButton",
        "TakeBtn",
        "StateBtn",
        "M_AllGetBtn",
        "GetBtn_Lv",
        "BtnReward",
        "GiveBtn",
        "GreenBtn",
        "ReceiveRewardBtn",
        "getRewardBtn",
        "ReceiveButton",
        "ReceiveBtn",
        "GetButton",
        "AwardBtn",
    ];

    /// <summary>The day's chests, and what shines behind each that can be opened.</summary>
    private static readonly (string Glow, string Chest)[] Chests = [("Glow1", "BoxOneBtn"), ("Glow2", "BoxTwoBtn"), ("Glow3", "BoxThreeBtn"), ("Glow4", "BoxFourBtn")];

    /// <summary>What is lit on a tab or a button behind which something waits.</summary>
    private static readonly string[] Lights = ["RedDot", "RedPoint", "Today", "Ready"];

    private const string Bag = "Ways/BagBtn", Cells = "BagSysPanel/ScroView/Wrap", Use = "BagSysPanel/GoodsDetials/DetailsBtn";
    private const int ThirstyBelow = 60, MostOpened = 30;

    /// <summary>What was pressed, and what stood around it: the same button of a row may give the next thing.</summary>
    private readonly HashSet<(SceneObject Thing, string Around)> pressed = [];

    public void TakeAll()
    {
        foreach (var door in Doors)
        {
            if (Driver.Find(door + "/RedDot") is null || !Tap(door))
                continue;
            Driver.Pass(1.5f);
            TakeHere();
            Console.WriteLine($"       {door}: {string.Join(", ", pressed.GroupBy(static press => press.Thing == null ? "something" : press.Thing.Name).Select(static press => $"{press.Key} {press.Count()}"))}");
            Follower.GoHome();
        }
    }

    /// <summary>Takes what the open page gives.</summary>
    public void TakeHere()
    {
        pressed.Clear();
        while (!Follower.IsHome && Waiting() is { } thing)
        {
            pressed.Add((thing, Around(thing)));
            Tap(thing, 2);
            Driver.Pass(ReadingSeconds);
            CloseInterrupting();
        }
    }

    /// <summary>Opens chests, reads what brings experience, and drinks when there is hardly any energy left.</summary>
    public void OpenBag()
    {
        if (!Tap(Bag) || !Tap("BagSysPanel/CheckBoxs/CheckBox_Consume"))
            return;
        for (var opened = 0; opened < MostOpened && UIBagSystemMgr.Instance.consumeList.FindIndex(IsUseful) is >= 0 and var at; opened++)
        {
            if (Driver.Find(Cells)?.Children.Where(static row => row.Active).OrderByDescending(static row => row.LocalPosition.Y).ElementAtOrDefault(at / 5)?.Find($"{at % 5}") is not { } cell
                || !Tap(cell) || !Tap(Use))
                break;
            Driver.Pass(ReadingSeconds);
            foreach (var panel in new[] { "UIOpenBagBoxPanel", "UIUseEnergyItemPanel" })
            {
                if (Driver.Find(panel) is not null)
                    Tap(panel + "/SureBtn");
            }

            Driver.Pass(ReadingSeconds);
        }

        Leave("BagSysPanel/BackBtn");
    }

    private static bool IsUseful(ItemData stack) => (ItemType)stack.Node.types is ItemType.JewelBox or ItemType.ZhanDuiExp
        || ((ItemType)stack.Node.types == ItemType.RecoverProp && Player.baginfo.strength < ThirstyBelow);

    /// <summary>What can be claimed on the open page; else a tab or a chest that shines.</summary>
    private SceneObject? Waiting()
    {
        var things = Driver.Find("UI Root")!.GetComponentsBelow<HitArea>().Where(static area => area.IsActiveAndEnabled).Select(static area => area.Object).ToArray();
        return things.FirstOrDefault(thing => Gives(thing) && thing.GetComponent<GUISingleButton>() is not { state: not ButtonState.Normal } && IsNew(thing))
            ?? things.FirstOrDefault(thing => IsShining(thing) && IsNew(thing));
    }

    private static bool Gives(SceneObject thing) => thing.Name switch
    {
        "Button" => thing.GetComponentBelow<Label>()?.Text == "Claim",
        "PutonBtn" => TitleBadge.IsLit,
        _ => Claims.Contains(thing.Name),
    };

    private bool IsNew(SceneObject thing) => Driver.FreePoint(thing) is not null && !pressed.Contains((thing, Around(thing)));

    private static string Around(SceneObject thing) => string.Join('|', thing.Parent!.GetComponentsBelow<Label>().Select(static label => label.Text));

    private static bool IsShining(SceneObject thing) => Array.Exists(Lights, light => thing.Find(light) is { Active: true })
        || Array.Exists(Chests, chest => chest.Chest == thing.Name && thing.Parent?.Find(chest.Glow) is { Active: true });
}
