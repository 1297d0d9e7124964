using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the lighthouse the player steers nobody, but has a word to say: whom everybody strikes. A hand shows who winds up for their
// greatest skill; called out just then, they forget it, and are open for a moment.
public abstract partial class TeamFightScene
{
    /// <summary>The team listens again after so many seconds.</summary>
    private const float BetweenCalls = 4;
    private const long CalledOut = 306000018;
    private const float AboveHead = 2.4f, LostSeconds = 2;

    /// <summary>A touch this near to somebody means them, in points of the screen.</summary>
    private const float Finger = 70;

    /// <summary>Whoever moves further on the way looks about.</summary>
    private const float Still = 12;

    private ArenaPlayer? wanted;
    private SceneObject? hand;
    private float nextCall;

    /// <summary>Who of the other side is about to cast their greatest skill, and would forget it now.</summary>
    public CharacterState? WindsUp { get; private set; }

    /// <summary>So many greatest skills have come to nothing by the player's word.</summary>
    public int Stopped { get; private set; }

    /// <summary>The player may say whom everybody strikes.</summary>
    protected virtual bool TakesWord => false;

    /// <summary>The own side goes for this one; told twice, for whoever is nearest again.</summary>
    public void StrikeAt(CharacterState foe)
    {
        if (!TakesWord || isDungeonsEnd || foe.isDie)
            return;
        var isCalledOut = foe == WindsUp;
        var next = foe.ReplayArenaPlayer == wanted && !isCalledOut ? null : foe.ReplayArenaPlayer;
        wanted = next;
        if (isCalledOut)
            CallOut(foe);
        else if (next != null)
            HUDAndHPBarManager.instance.Alive()?.AddBoxPrompt(new SceneObject("Wanted",
                foe.Object) { LocalPosition = new Vector3(0, AboveHead, 0) }, TI18N.GetLang("StrikeHere"));
        foreach (var (unit, fighter) in fighters)
        {
            if (fighter.groupIndx == Theirs)
                fighter.playerIcon.Alive()?.SetWanted(fighter == next);
            else if (unit != null && unit.GetComponent<NearestFoeAI>() is { } mind)
                mind.SetTarget(next == null ? null : foe);
        }
    }

    /// <summary>What the player's word was worth, in place of the small line below how it ended.</summary>
    public void TellDeed(SceneObject outcome)
    {
        if (!TakesWord || isWin && Stopped == 0 || outcome.Find("Hint") is not { } line)
            return;
        line.GetComponent<Label>()!.Text = Stopped > 0
            ? string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("GreatSkillsStopped"), Stopped)
            : TI18N.GetLang("CallOutWhoWindsUp");
    }

    private void Listen()
    {
        if (Hud is { } hud)
            hud.orders.Object.Active = TakesWord;
        if (TakesWord && SceneUIManager.instance.Alive()?.Object.Find("ArenaDragCam") is { } ground)
            Notices.Of(ground).Click += _ => StrikeAtTouched();
    }

    private void StrikeAtTouched()
    {
        if (Camera.Main is not { } camera || TouchRouter.Touch.TotalDelta.Length() > Still)
            return;
        var touched = enemy.Where(fighters.ContainsKey).MinBy(FromFinger);
        if (touched != null && FromFinger(touched) < Finger)
            StrikeAt(touched);

        float FromFinger(CharacterState unit)
        {
            var at = camera.ToScreen(unit.Object.Position + new Vector3(0, ThirdCamera.HeightOf(unit.Object) / 2, 0));
            return Vector2.Distance(new Vector2(at.X, at.Y), TouchRouter.Touch.Position);
        }
    }

    /// <summary>One at a time, and nobody before the team listens again.</summary>
    private void LookForWindUp()
    {
        if (!TakesWord)
            return;
        var next = !isRunning || isDungeonsEnd || Time.Seconds < nextCall ? null : IsWindingUp(WindsUp) ? WindsUp
            : enemy.Find(IsWindingUp);
        if (next == WindsUp)
            return;
        Show(false);
        WindsUp = next;
        Show(true);
    }

    private bool IsWindingUp(CharacterState? unit) => unit.Alive() is { isDie: false } foe && fighters.ContainsKey(foe)
        && foe.GetComponent<AISkillHandler>() is { } skills && skills.IsSoonReady(Greatest, Apart);

    private void Show(bool windsUp)
    {
        if (!windsUp)
            hand.Alive()?.Destroy();
        if (WindsUp.Alive() is not { } unit)
            return;
        unit.ReplayArenaPlayer?.playerIcon.Alive()?.SetWindsUp(windsUp);
        if (!windsUp)
            return;
        FightSounds.Say("skill-ready");
        hand = HUDAndHPBarManager.instance.Alive()?.PointAt(unit.Object.Find("Hit") ?? unit.Object);
        if (unit.GetSkills().Select(AISkillHandler.GetNode)
            .FirstOrDefault(static skill => skill?.site == Greatest) is { } greatest)
            FightWords.Say(unit.Object, greatest.skill_name + " ...", Apart);
    }

    private void CallOut(CharacterState foe)
    {
        (nextCall, Stopped) = (Time.Seconds + BetweenCalls, Stopped + 1);
        foe.GetComponent<AISkillHandler>()!.Lose(Greatest);
        foe.AddStatesOf(CalledOut, friendly.Find(static hero => hero.IsStanding()) ?? foe);
        FightWords.Say(foe.Object, TI18N.GetLang("WhereWasI"), LostSeconds);
        FightSounds.Tell("shield-breaks", foe);
    }
}
