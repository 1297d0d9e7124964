using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What the panel does in each frame: keys and gamepad stand for its buttons, and it shows what can be used.
public sealed partial class FightTouch
{
    /// <summary>The gamepad's button, and the key that is written on the button.</summary>
    private static readonly (Key Pad, Key Board) AttackKey = (Key.Pad1, Key.Space);

    /// <summary>In the order of the buttons: four skills, three calls, healing.</summary>
    private static readonly (Key Pad, Key Board)[] ButtonKeys =
    [
        (Key.Pad0, Key.D1), (Key.Pad2, Key.D2), (Key.Pad3, Key.D3), (Key.Pad5, Key.D4), (Key.Pad7, Key.Q), (Key.Pad4, Key.E), (Key.Pad6, Key.R),
        (Key.Pad9, Key.H),
    ];

    private static readonly (Key Pad, Key Board) ExtraKey = (Key.Pad8, Key.F);
    private const Key FocusKey = Key.T, GatherKey = Key.G, BellKey = Key.B;

    /// <summary>What was last pressed while a guest came in.</summary>
    private (SkillBtnCD? Button, float At) early;

    /// <summary>The last frame in which something lay over the whole fight.</summary>
    private int coveredAt = -2;

    /// <summary>A card or a page lies over the fight: keys are for that, and the one that has answered it means nothing behind it.</summary>
    internal static bool IsCovered => _instance.Alive() is { } controls && Time.Frame - controls.coveredAt <= 1;

    /// <summary>When the player last pressed the attack: a held key presses it again and again.</summary>
    public static float PressedAt { get; set; } = float.MinValue;

    /// <summary>When the finger or the key went down.</summary>
    internal static float HeldSince { get; set; }

    /// <summary>The same, or a skill: whatever strikes is an answer to what comes flying.</summary>
    internal static float SwungAt => MathF.Max(PressedAt, _instance.Alive()?.orderedAt ?? float.MinValue);

    /// <summary>For so many seconds it has been held by now.</summary>
    internal static float HeldFor => IsPressing ? Time.Seconds - HeldSince : 0;

    internal static bool IsPressing => _instance.Alive()?.attack.Alive() is { IsDown: true };

    /// <summary>The gamepad's button and the key of a place in the band.</summary>
    internal static (Key Pad, Key Board) KeyOf(int place) => ButtonKeys[place - 1];

    /// <summary>Somebody has struck or been struck a moment ago.</summary>
    private static bool IsFighting => QuietIn > 0;

    /// <summary>Seconds until that is over, if nobody strikes again.</summary>
    private static float QuietIn => BattleKind.Running.NotesFights ? SceneBaseManager.instance is HeroTeamScene team ? team.breakoffAttack : 0
        : CharacterManager.playerCS.Alive()?.inBattleTimer ?? 0;

    protected override void OnFrame()
    {
        LookForCover();
        ShowRestore();
        CarryOutWaiting();
        if (isTp)
            Travel();
        var listens = !isLock && !GameLibrary.isBossChuChang && Time.Scale != 0 && !IsCovered && TextInput.Focused == null;
        if (attack != null && listens && (Input.WentDown(AttackKey.Pad) || Input.WentDown(AttackKey.Board)))
            KeyBadge.Note(attack.Object);
        if (isLock && Input.WentDown(AttackKey.Board))
            MomentCall.Leap(); // there is nothing to strike: what there is to do is called out
        if (attack != null)
            attack.HoldByKey(listens && (Input.IsHeld(AttackKey.Pad) || Input.IsHeld(AttackKey.Board)));
        for (var i = 0; i < ButtonKeys.Length; i++)
            ReadKey(ButtonKeys[i], skillBtns[i], listens);
        ReadKey(ExtraKey, tdNewSkill, listens);
        if (listens)
        {
            ReadOrder(FocusKey, setFireBtn, OnSetFireClick);
            ReadOrder(GatherKey, clumpBtn, OnClumpClick);
            ReadOrder(BellKey, bellBtn, OnBellClick);
        }

        ShowRest();
        if (tpBtn != null && CharacterManager.playerCS.Alive()?.pm is { } motion)
            tpBtn.state = motion.NormalState() && !motion.isAutoMode ? ButtonState.Normal : ButtonState.Disabled;
    }

    private void LookForCover()
    {
        if (TouchRouter.Find(Vector2.One) is { } veil && veil == TouchRouter.Find(new Vector2(Input.ScreenWidth - 1, Input.ScreenHeight - 1)))
            coveredAt = Time.Frame;
    }

    private static void ReadOrder(Key key, GUISingleButton? button, Action give)
    {
        if (!Input.WentDown(key) || button == null || !button.IsActiveAndEnabled)
            return;
        KeyBadge.Note(button.Object);
        give();
    }

    /// <summary>A key uses its button at once, or as soon as a guest has come in: skills go to whom the hero fights.</summary>
    private void ReadKey((Key Pad, Key Board) key, SkillBtnCD? button, bool listens)
    {
        if (button == null || !button.IsActiveAndEnabled)
            return;
        if (Input.WentUp(key.Pad) || Input.WentUp(key.Board))
            button.Sink(false);
        var isPressed = Input.WentDown(key.Pad) || Input.WentDown(key.Board);
        if (isPressed && isLock && !IsCovered)
        {
            button.Refuse();
            MomentCall.Leap();
        }

        if (isPressed && GameLibrary.isBossChuChang && !IsCovered)
            early = (button, Time.Seconds);
        if (!listens || !isPressed && !(early.Button == button && Time.Seconds < early.At + KeepsOrders))
            return;
        early = default;
        KeyBadge.Note(button.Object);
        button.Sink(true);
        if (!button.IsEnabled)
        {
            KeepForLater(button);
            return;
        }

        button.onPressed?.Invoke(button, button.index, true, true, default);
        button.onPressed?.Invoke(button, button.index, false, true, default);
    }

    /// <summary>Healing needs a wound, and a quiet moment.</summary>
    private void ShowRestore()
    {
        if (CharacterManager.playerCS.Alive() is not { } hero)
            return;
        var isFighting = IsFighting;
        var hasToWait = !hero.MayRest;
        if (skillRestore.Alive() is { CantUseSprite: { } cover } button && cover != null)
            cover.Object.Active = !button.isCD && (hasToWait || hero.currentHp >= hero.maxHp);
        if (notInAFight != null)
            notInAFight.Active = hasToWait;
        skillRestore.Alive()?.Object.Find("Name")?.Active = notInAFight.Alive() is not { ActiveInTree: true }; // in its place one reads until when it waits
        if (!BattleKind.Running.NotesFights)
            return;
        if (isFighting)
            SceneBaseManager.instance!.BuriedEntryCombat();
        else
            SceneBaseManager.instance!.BuriedEndCombat();
    }
}
