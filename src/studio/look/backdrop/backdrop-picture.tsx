import type { ReactNode } from 'react'

/** A small stage with somebody on it, behind whom and over whom a backdrop lies as it does in the film. */
export function BackdropPicture({ children, marks }: { children: ReactNode; marks?: ReactNode }) {
  return (
    <span className="backdrop-picture">
      <span className="backdrop-person" />
      <span className="backdrop-fill">{children}</span>
      {marks}
    </span>
  )
}
