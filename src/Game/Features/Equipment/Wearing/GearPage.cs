using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gear is handed out beside the winners: a piece flies to whoever wears it.</summary>
public abstract class GearPage : GUIBase
{
    protected const float FlightSeconds = 0.45f;

    /// <summary>Who touches on and on to come through the result doesn't mean this.</summary>
    protected const float UntilTouched = 0.8f;

    /// <summary>Where a hero holds what they are given, as a share of their height.</summary>
    private const float Chest = 0.42f;

    public SceneObject flight, burst, slide;
    public GUISingleButton mask;

    /// <summary>Nobody has read the page sooner.</summary>
    protected const float UntilRead = 2;
    private float shownAt;
    private bool isEnough;

    /// <summary>What comes after it.</summary>
    protected Action? then;

    protected override void ShowHandler()
    {
        base.ShowHandler();
        shownAt = Time.RealSeconds;
        AudioController.Instance.PlayUISound("reward", false, true);
        slide.LocalPosition = Vector3.UnitY * -(UITheBattle.instance.Alive()?.RoomOfMissed ?? 0);
    }

    /// <summary>The piece flies to the hero; where they aren't to be seen, to their face.</summary>
    /// <param name="isMine">Ticked: the player has chosen it for themselves.</param>
    protected IEnumerator Fly(GearRow row, HeroData? hero, bool isMine = true)
    {
        var wearer = hero is null ? null : UnitOf(hero);
        var thing = row.icon.Object.Copy(flight);
        thing.Position = row.icon.Object.Position;
        var from = thing.Position;
        row.icon.Alpha = 0.25f;
        for (var passed = 0f; passed < FlightSeconds; passed += Time.RealDelta)
        {
            var share = passed / FlightSeconds;
            thing.Position = Vector3.Lerp(from, Goal(), share * share);
            thing.LocalScale = new Vector3(1 + MathF.Sin(share * MathF.PI) * 0.8f - share * 0.4f);
            yield return null;
        }

        thing.Destroy();
        (row.worn.Active, row.icon.Alpha) = (isMine, 1);
        AudioController.Instance.PlayUISound("equip", false, true);
        if (wearer == null)
            yield break;
        var light = burst.Copy(flight);
        (light.Position, light.Active) = (Goal(), true);
        wearer.pm?.VictoryMovement();

        // The picture still moves nearer.
        Vector3 Goal() => wearer == null
            ? row.head.Object.Position
            : BattleUtil.WorldToScreenPoint(ThirdCamera.FootOf(wearer.Object) + Vector3.UnitY * (ThirdCamera.HeightOf(wearer.Object) * Chest));
    }

    /// <summary>From now on a press only says that one has looked enough.</summary>
    protected void TakePresses() => mask.onClick = () =>
    {
        NotePress();
        isEnough = true;
    };

    /// <summary>One looks at who wears it, until a press. Who is in a hurry has only <paramref name="least"/> of it.</summary>
    protected IEnumerator Look(float seconds, float least = 0)
    {
        for (var passed = 0f; passed < (StoryWay.IsHurried ? least : seconds) && !isEnough; passed += Time.RealDelta)
            yield return null;
    }

    /// <summary>The player has pressed something here.</summary>
    protected void NotePress()
    {
        if (Time.RealSeconds - shownAt < UntilRead)
            StoryWay.Hurry();
    }

    protected void Leave()
    {
        var next = then;
        then = null;
        Control.HideGUI(GetUIKey());
        next?.Invoke();
    }

    /// <summary>The hero on the field; none who only waits to be called.</summary>
    protected static CharacterState? UnitOf(HeroData hero) =>
        SceneBaseManager.instance.Alive()?.players.Find(unit => unit.IsStanding() && unit.CharData is HeroData there && there.id == hero.id);
}

/// <summary>A piece, and who gains by it.</summary>
public abstract class GearRow : Component
{
    public Sprite frame, icon, headFrame, head;
    public Label gain;
    public SceneObject worn;

    protected void Show(ItemData piece, HeroData hero)
    {
        ItemLook.DrawIcon(icon, piece);
        frame.SpriteName = ItemData.GetFrameByGradeType(piece.GradeTYPE);
        ShowWearer(hero);
        worn.Active = false;
    }

    /// <summary>Their face stands at the piece.</summary>
    internal void ShowWearer(HeroData hero)
    {
        if (hero.heroSkin is { } skin)
            (head.Atlas, head.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        headFrame.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(hero.grade);
    }
}
