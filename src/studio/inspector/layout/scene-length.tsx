/*
 * Edits how long a scene lasts and warns when its narration is longer than that. A video source
 * gets fields for the in and out points, any other source a single field of seconds. Both read the
 * current stretch through useStretch and write through trimSceneClip, which takes a start and an
 * end, so a length is first turned into an end. The store then hands back the changed scene, and
 * the fields follow it.
 */
import { RotateCcw } from 'lucide-react'
import { useMemo } from 'react'
import {
  computeScenePlaybackDurationSec,
  listClipPoints,
  roundToDecimals,
  type Scene,
  SHORTEST_CLIP_SEC,
} from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, Note, NumberField } from '../../ui/index.ts'
import { fieldOfScene } from '../scene-field.ts'

/** What an empty field means. */
const USUAL_SEC = 4

/** Where a scene begins and ends in its medium, as on the ruler, and how long it lasts, as on its card. */
function useStretch(scene: Scene) {
  const scenes = useLumetraStore((studio) => studio.scenes)
  const assets = useLumetraStore((studio) => studio.assets)
  // The points are worked out for the whole list and then picked by position. indexOf compares by
  // identity, so the scene must be the very object in the store's list: a copy would give -1 and
  // no points.
  return useMemo(() => {
    const points = listClipPoints(scenes, assets)[scenes.indexOf(scene)]!
    return { ...points, lastsSec: computeScenePlaybackDurationSec(scene) }
  }, [scene, scenes, assets])
}

/** Which part of its clip a scene shows. */
function ClipPoints({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const { trimSceneClip } = useLumetraStore.getState()
  // outSec is where the clip ends on the ruler, while inSec plus lastsSec is where the scene ends;
  // the two differ when the clip repeats.
  const { inSec, outSec, lastsSec } = useStretch(scene)
  const [inLabel, outLabel] = [t('Điểm vào (giây)', 'In Point (sec)'), t('Điểm ra (giây)', 'Out Point (sec)')]
  /** A clip that repeats ends before its scene does. */
  const endSec = inSec + lastsSec
  // A new in point keeps the scene's end, unless less than SHORTEST_CLIP_SEC would remain. A later
  // out point moves the scene's end by the same amount: with in 2, out 6 and a length of 10, the
  // end is 12, and typing 7 makes it 13. An earlier out point becomes the end itself, so typing 5
  // gives 5 and the repeats are gone.
  return (
    <div className="halves">
      <div className="field">
        <span className="field-label">{inLabel}</span>
        <NumberField
          label={inLabel}
          {...fieldOfScene(scene)}
          live
          value={inSec}
          min={0}
          step={0.5}
          decimals={2}
          readOther={() => 0}
          onCommit={(start) => trimSceneClip(scene.id, start, Math.max(endSec, start + SHORTEST_CLIP_SEC))}
        />
      </div>
      <div className="field">
        <span className="field-label">{outLabel}</span>
        <NumberField
          label={outLabel}
          {...fieldOfScene(scene)}
          live
          value={outSec}
          min={SHORTEST_CLIP_SEC}
          step={0.5}
          decimals={2}
          readOther={() => USUAL_SEC}
          onCommit={(end) =>
            trimSceneClip(
              scene.id,
              inSec,
              end >= outSec ? endSec + end - outSec : Math.max(end, inSec + SHORTEST_CLIP_SEC),
            )
          }
        />
      </div>
    </div>
  )
}

/** How long a scene with a picture stays on the screen. */
function ShownSeconds({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const { trimSceneClip } = useLumetraStore.getState()
  const { inSec, lastsSec } = useStretch(scene)
  const label = t('Thời lượng hiển thị cảnh (giây)', 'Scene display duration (sec)')
  // A voice that has not been measured counts as 0 seconds.
  const { measuredAudioSec: spokenSec = 0 } = scene
  return (
    <div className="line">
      <span className="field-label grow">{label}</span>
      <NumberField
        label={label}
        {...fieldOfScene(scene)}
        live
        value={roundToDecimals(lastsSec, 1)}
        min={SHORTEST_CLIP_SEC}
        step={0.5}
        decimals={2}
        readOther={() => USUAL_SEC}
        onCommit={(seconds) => {
          // What reads like the length of the voice is that length, or its last sound would be lost.
          const wishedSec = seconds === roundToDecimals(spokenSec, 1) ? spokenSec : seconds
          // Only the end moves. With inSec 2 and a voice of 7.34 s, typing 7.3 trims from 2 to
          // 9.34, while typing 7.5 trims from 2 to 9.5.
          trimSceneClip(scene.id, inSec, inSec + wishedSec)
        }}
      />
    </div>
  )
}

/** The length of a scene, and whether its voice fits into it. */
export function SceneLength({ scene }: { scene: Scene }) {
  const { t } = useUiLang()
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const { resetSceneTrim } = useLumetraStore.getState()
  // A soundbite counts as having no narration, so it never brings up the warning.
  const spokenSec = scene.isSoundbite ? 0 : (scene.measuredAudioSec ?? 0)
  // The margin of 0.05 is the most that rounding to one decimal can take away. A voice of 7.34 s
  // in a scene of 7.3 s gives no warning; in a scene of 7.2 s it does.
  const isCut = spokenSec > computeScenePlaybackDurationSec(scene) + 0.05
  const seconds = roundToDecimals(spokenSec, 1)
  return (
    <>
      {isVideo ? <ClipPoints scene={scene} /> : <ShownSeconds scene={scene} />}
      {isCut && (
        <Note tone="warn">
          {t(
            `Lời đọc dài ${seconds} giây, phần sau sẽ bị cắt`,
            `The narration lasts ${seconds} s; its end will be cut`,
          )}
        </Note>
      )}
      {scene.userTrimmed && (
        <Button
          size="sm"
          title={t(
            'Bỏ khóa thời lượng thủ công để cảnh tự khớp theo độ dài lời đọc',
            'Unlock manual trim so scene duration syncs to voiceover length',
          )}
          onClick={() => resetSceneTrim(scene.id)}
        >
          <Icon icon={RotateCcw} /> {t('Khớp lại thời lượng theo lời đọc', 'Sync duration to voiceover')}
        </Button>
      )}
    </>
  )
}
